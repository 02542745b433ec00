#include "serialization/reader.h"

#include <algorithm>
#include <array>

#include "base/runtime.h"
#include "base/text.h"
#include "serialization/log_place.h"

namespace serialization {

namespace {
constexpr int MaxDepth = 32;
constexpr int MaxEmptyItems = 1000;  // values without any bytes; valid containers have none

// The stored size of each type in bytes, beginning with TypeBool. The size of strings and collections isn't
// fixed, so their entries are 0. Types beyond the end of this table have no bytes.
constexpr std::array<std::uint8_t, 15> Widths{1, 1, 2, 2, 4, 4, 8, 8, 0, 0, 0, 0, 2, 4, 8};

bool IsClass(std::uint8_t typeId) {
  return typeId < TypeBool;
}
bool IsCollection(std::uint8_t typeId) {
  return typeId >= TypeArray && typeId <= TypeDictionary;
}
std::size_t WidthOf(std::uint8_t typeId) {
  const std::size_t place = typeId - TypeBool;
  return place < Widths.size() ? Widths[place] : 0;
}
}  // namespace

Reader::Item::Item(Reader& reader) : _reader(reader), _start(reader._position) {
  if (++_reader._depth > MaxDepth) _reader.Fail("[Serializer] The records nest too deep");
}

Reader::Item::~Item() {
  --_reader._depth;
  if (_reader._position == _start && ++_reader._emptyItems > MaxEmptyItems)
    _reader.Fail("[Serializer] Too many values without data");
}

bool Reader::Open(const RecordInfo& root) {
  const int version = Get<std::uint8_t>();
  if (!Failed() && version != FormatVersion)
    Fail(base::Format("[Serializer] Required version not equal to supported. required {0}", version));
  // Skip the payload type, its version and the schema's position. The position isn't needed, because the
  // schema always follows the header.
  Take(8);
  const auto schemaLength = Get<std::uint16_t>();
  Take(8);
  ReadSchema(schemaLength);
  const int marker = Get<std::uint8_t>();
  if (!Failed() && marker != root.classId)
    Fail(base::Format("{0}GeneratedContainer. DeserializeContent. wrong marker. has: {1}, wait: {2}",
                      root.name, marker, root.classId));
  return !Failed();
}

void Reader::ReadSchema(std::size_t length) {
  const std::size_t end = _position + length;
  while (_position < end && !Failed()) {
    StoredClass& read = _classes.emplace_back();
    std::uint16_t& place = _classNumbers[Get<std::uint8_t>()];
    if (place == 0) place = static_cast<std::uint16_t>(_classes.size());
    read.resize(Get<std::uint8_t>());
    for (SchemaField& field : read) {
      field.index = Get<std::uint8_t>();
      field.type = ReadType();
    }
  }
}

std::uint32_t Reader::ReadType() {
  const Item item(*this);
  SchemaType type{.id = Get<std::uint8_t>()};
  if (Failed()) return 0;
  if (type.id == TypeDictionary) type.key = ReadType();
  if (IsCollection(type.id)) type.element = ReadType();
  _types.push_back(type);
  return static_cast<std::uint32_t>(_types.size() - 1);
}

const StoredClass* Reader::Find(std::uint8_t classId) const {
  const std::size_t place = _classNumbers[classId];
  return place == 0 ? nullptr : &_classes[place - 1];
}

std::string Reader::GetText() {
  const std::size_t count = GetCount();
  const std::uint8_t* from = Take(count);
  if (!from) return {};
  return base::MendUtf8(std::string(reinterpret_cast<const char*>(from), count));
}

void Reader::Skip(std::uint32_t typeAt) {
  const Item item(*this);
  if (Failed()) return;
  const SchemaType& type = _types[typeAt];
  if (IsCollection(type.id)) {
    SkipCollection(type);
  } else if (IsClass(type.id)) {
    SkipRecord(type.id);
  } else {
    Take(type.id == TypeString ? GetCount() : WidthOf(type.id));
  }
}

void Reader::SkipCollection(const SchemaType& type) {
  const std::size_t count = GetCount();
  const std::uint8_t element = _types[type.element].id;
  if (type.id != TypeDictionary && !IsClass(element) && WidthOf(element) > 0) {
    Take(count * WidthOf(element));
    return;
  }
  for (std::size_t i = 0; i < count && !Failed(); ++i) {
    if (type.id == TypeDictionary) Skip(type.key);
    Skip(type.element);
  }
}

void Reader::SkipRecord(std::uint8_t classId) {
  const StoredClass* stored = Find(classId);
  if (!stored) {
    Fail(base::Format("{0}.{1} Try skip unknown type with id: '{2}'", "VardSerializer", "SkipCustomTypeItem",
                      classId));
    return;
  }
  for (const SchemaField& field : *stored) {
    if (Failed()) return;
    Skip(field.type);
  }
}

const std::uint8_t* Reader::Take(std::size_t size) {
  if (Failed()) return nullptr;
  if (size > Left()) {
    Fail("[Serializer] The container ends too early");
    return nullptr;
  }
  const std::uint8_t* from = _bytes.data() + _position;
  _position += size;
  return from;
}

void Reader::Fail(std::string reason) {
  if (!Failed()) _failure = std::move(reason);
}

void Reader::FailWithout(const RecordInfo& record) {
  Fail(base::Format("[Serializer] The container lacks {0}", record.name));
}

void Reader::Require(const StoredClass& owner, std::uint8_t index, const RecordInfo& record) {
  const bool isStored = std::ranges::find(owner, index, &SchemaField::index) != owner.end();
  if (!isStored || !Find(record.classId)) FailWithout(record);
}

void ReportUnreadable(std::string_view name, const Reader& reader, std::string* failure) {
  base::Log(base::LogKind::Exception, LogPlaceOf(name), reader.Failure());
  if (failure) *failure = reader.Failure();
}

}  // namespace serialization
