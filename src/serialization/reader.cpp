#include "serialization/reader.h"

#include <algorithm>
#include <array>

#include "base/runtime.h"
#include "base/text.h"
#include "serialization/log_source.h"

namespace serialization {

namespace {
constexpr std::size_t BytesBeforeSchemaLength = 8;
constexpr std::size_t BytesAfterSchemaLength = 8;  // position and size of the content
constexpr int MaxNestingDepth = 32;
constexpr int MaxItemsWithoutData = 1000;  // values that take up no bytes; valid containers have none

// Size of each type in bytes, starting with TypeBool. The entries of strings and collections are 0, because
// their size varies. Types past the end of the table take up no bytes.
constexpr std::array<std::uint8_t, 15> SizesInBytes{1, 1, 2, 2, 4, 4, 8, 8, 0, 0, 0, 0, 2, 4, 8};

bool IsClass(std::uint8_t typeId) {
  return typeId < TypeBool;
}
bool IsCollection(std::uint8_t typeId) {
  return typeId >= TypeArray && typeId <= TypeDictionary;
}
std::size_t SizeInBytesOf(std::uint8_t typeId) {
  const std::size_t index = typeId - TypeBool;
  return index < SizesInBytes.size() ? SizesInBytes[index] : 0;
}
}  // namespace

Reader::NestingGuard::NestingGuard(Reader& reader) : _reader(reader), _start(reader._position) {
  if (++_reader._depth > MaxNestingDepth) _reader.Fail("[Serializer] The records nest too deep");
}

Reader::NestingGuard::~NestingGuard() {
  --_reader._depth;
  if (_reader._position == _start && ++_reader._emptyItems > MaxItemsWithoutData)
    _reader.Fail("[Serializer] Too many empty values");
}

bool Reader::Open(const RecordInfo& root) {
  const int version = Get<std::uint8_t>();
  if (!Failed() && version != FormatVersion)
    Fail(base::Format("[Serializer] Required version not equal to supported. required {0}", version));
  // Skip the payload type, the payload version and the schema's offset. The offset isn't needed, because the
  // schema always follows the header.
  TakeBytes(BytesBeforeSchemaLength);
  const auto schemaLength = Get<std::uint16_t>();
  TakeBytes(BytesAfterSchemaLength);
  ReadSchema(schemaLength);
  const int rootId = Get<std::uint8_t>();
  if (!Failed() && rootId != root.classId)
    Fail(base::Format("{0}GeneratedContainer. DeserializeContent. wrong marker. has: {1}, wait: {2}",
                      root.name, rootId, root.classId));
  return !Failed();
}

void Reader::ReadSchema(std::size_t length) {
  const std::size_t end = _position + length;
  while (_position < end && !Failed()) {
    SchemaClass& fields = _classes.emplace_back();
    const auto classId = Get<std::uint8_t>();
    const bool isFirstWithId = _classNumbers[classId] == 0;
    if (isFirstWithId) _classNumbers[classId] = static_cast<std::uint16_t>(_classes.size());
    fields.resize(Get<std::uint8_t>());
    for (SchemaField& field : fields) {
      field.index = Get<std::uint8_t>();
      field.type = ReadType();
    }
  }
}

std::uint32_t Reader::ReadType() {
  const NestingGuard nestingGuard(*this);
  SchemaType type{.id = Get<std::uint8_t>()};
  if (Failed()) return 0;
  if (type.id == TypeDictionary) type.key = ReadType();
  if (IsCollection(type.id)) type.element = ReadType();
  _types.push_back(type);
  return static_cast<std::uint32_t>(_types.size() - 1);
}

const SchemaClass* Reader::Find(std::uint8_t classId) const {
  const std::size_t classNumber = _classNumbers[classId];
  return classNumber == 0 ? nullptr : &_classes[classNumber - 1];
}

std::string Reader::GetText() {
  const std::size_t count = GetCount();
  const std::uint8_t* bytes = TakeBytes(count);
  if (!bytes) return {};
  return base::ReplaceInvalidUtf8(std::string(reinterpret_cast<const char*>(bytes), count));
}

void Reader::SkipValue(std::uint32_t typeIndex) {
  const NestingGuard nestingGuard(*this);
  if (Failed()) return;
  const SchemaType& type = _types[typeIndex];
  if (IsCollection(type.id)) {
    SkipCollection(type);
  } else if (IsClass(type.id)) {
    SkipRecord(type.id);
  } else {
    TakeBytes(type.id == TypeString ? GetCount() : SizeInBytesOf(type.id));
  }
}

void Reader::SkipCollection(const SchemaType& type) {
  const std::size_t count = GetCount();
  const std::uint8_t elementType = _types[type.element].id;
  const std::size_t elementSize = IsClass(elementType) ? 0 : SizeInBytesOf(elementType);
  const bool hasFixedElementSize = type.id != TypeDictionary && elementSize > 0;
  if (hasFixedElementSize) {
    TakeBytes(count * elementSize);
    return;
  }
  for (std::size_t i = 0; i < count && !Failed(); ++i) {
    if (type.id == TypeDictionary) SkipValue(type.key);
    SkipValue(type.element);
  }
}

void Reader::SkipRecord(std::uint8_t classId) {
  const SchemaClass* storedFields = Find(classId);
  if (!storedFields) {
    Fail(base::Format("{0}.{1} Try skip unknown type with id: '{2}'", "VardSerializer", "SkipCustomTypeItem",
                      classId));
    return;
  }
  for (const SchemaField& field : *storedFields) {
    if (Failed()) return;
    SkipValue(field.type);
  }
}

const std::uint8_t* Reader::TakeBytes(std::size_t size) {
  if (Failed()) return nullptr;
  if (size > RemainingBytes()) {
    Fail("[Serializer] The container ends too early");
    return nullptr;
  }
  const std::uint8_t* bytes = _bytes.data() + _position;
  _position += size;
  return bytes;
}

void Reader::Fail(std::string reason) {
  if (!Failed()) _failure = std::move(reason);
}

void Reader::FailForMissing(const RecordInfo& record) {
  Fail(base::Format("[Serializer] The container lacks {0}", record.name));
}

void Reader::RequireField(const SchemaClass& container, std::uint8_t index, const RecordInfo& record) {
  const bool isStored = std::ranges::find(container, index, &SchemaField::index) != container.end();
  if (!isStored || !Find(record.classId)) FailForMissing(record);
}

void ReportUnreadable(std::string_view name, const Reader& reader, std::string* failure) {
  base::Log(base::LogKind::Exception, LogSourceOf(name), reader.Failure());
  if (failure) *failure = reader.Failure();
}

}  // namespace serialization
