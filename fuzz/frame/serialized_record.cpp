#include "fuzz/frame/serialized_record.h"

#include <cmath>
#include <map>

#include "base/files.h"
#include "serialization/reader.h"

namespace fuzz {

namespace {
using namespace serialization;
using core::Json;

constexpr std::size_t SchemaStart = 19, SchemaLengthPosition = 9;
constexpr int MaxValues = 100'000, MaxDepth = 32;

// The type of a value, as described in the serialized record.
struct StoredType {
  std::uint8_t id = 0;
  // The types of the values in a collection: key and value for a dictionary, and one type for a list or
  // array. Empty if this isn't a collection.
  std::vector<StoredType> itemTypes;

  bool IsRecord() const { return id < TypeBool; }
  bool IsCollection() const { return id >= TypeArray && id <= TypeDictionary; }
  bool IsText() const { return id == TypeString || (itemTypes.size() == 1 && itemTypes[0].id == TypeByte); }
};

struct StoredField {
  std::string name;
  StoredType type;
};

// Calls `visit` with a 0 of the C++ type that corresponds to `typeId`. Does nothing if that isn't a number
// type.
void VisitNumberType(std::uint8_t typeId, const auto& visit) {
  const auto visitMatchingType = [&](auto... zeros) {
    ((typeId == TypeOfNumber<decltype(zeros)>() ? visit(zeros) : void()), ...);
  };
  visitMatchingType(false, std::uint8_t{}, std::int16_t{}, std::uint16_t{}, 0, 0u, std::int64_t{},
                    std::uint64_t{}, 0.f);
}

class SerializedRecordEditor {
 public:
  explicit SerializedRecordEditor(std::string_view container)
      : _container(container), _reader(base::AsBytes(container)) {}

  std::optional<std::string> Change(const std::function<Json(const Json&)>& change) {
    if (_container.size() <= SchemaStart || _container[0] != FormatVersion) return std::nullopt;
    ReadSchema();
    const StoredType rootType{_reader.Get<std::uint8_t>()};
    if (!rootType.IsRecord()) return std::nullopt;
    const std::size_t rootFieldsStart = Position();
    const Json root = ReadValue(rootType);
    if (_reader.Failed()) return std::nullopt;
    _changedContainer = _container.substr(0, rootFieldsStart);
    WriteValue(rootType, change(root));
    return _changedContainer;
  }

 private:
  std::size_t Position() const { return _container.size() - _reader.RemainingBytes(); }

  void ReadSchema() {
    const std::size_t schemaEnd =
        SchemaStart + base::LoadNumber<std::uint16_t>(&base::AsBytes(_container)[SchemaLengthPosition]);
    while (Position() < SchemaStart) _reader.Get<std::uint8_t>();
    while (Position() < schemaEnd && !_reader.Failed()) ReadClass();
  }

  void ReadClass() {
    const auto classId = _reader.Get<std::uint8_t>();
    const int fieldCount = _reader.Get<std::uint8_t>();
    std::vector<StoredField>& fields = _fieldsOfClasses[classId];
    for (int i = 0; i < fieldCount; ++i) {
      const int fieldIndex = _reader.Get<std::uint8_t>();
      fields.push_back({.name = std::to_string(fieldIndex), .type = ReadType()});
    }
  }

  StoredType ReadType() {
    const Reader::NestingGuard nestingGuard(_reader);
    StoredType type{_reader.Get<std::uint8_t>()};
    if (type.id == TypeDictionary) type.itemTypes.push_back(ReadType());
    if (type.IsCollection()) type.itemTypes.push_back(ReadType());
    return type;
  }

  Json ReadValue(const StoredType& type) {
    const Reader::NestingGuard nestingGuard(_reader);
    if (_reader.Failed()) return {};
    if (type.IsText()) return ReadText();
    if (type.IsCollection()) return ReadCollection(type);
    if (type.IsRecord()) return ReadRecord(type);
    return ReadNumber(type);
  }

  Json ReadText() {
    base::Bytes bytes;
    _reader.GetNumbers(bytes);
    return std::string(base::AsText(bytes));
  }

  Json ReadCollection(const StoredType& type) {
    const bool isDictionary = type.itemTypes.size() == 2;
    const std::size_t count = _reader.GetCount();
    Json::List items;
    for (std::size_t i = 0; i < count && !_reader.Failed(); ++i)
      if (isDictionary)
        items.push_back(Json::List{ReadValue(type.itemTypes[0]), ReadValue(type.itemTypes[1])});
      else
        items.push_back(ReadValue(type.itemTypes[0]));
    return items;
  }

  Json ReadRecord(const StoredType& type) {
    Json::Object members;
    for (const StoredField& field : _fieldsOfClasses[type.id])
      members.emplace_back(field.name, ReadValue(field.type));
    return members;
  }

  Json ReadNumber(const StoredType& type) {
    Json number;
    VisitNumberType(type.id, [&]<class T>(T) {
      using JsonNumber = std::conditional_t<std::is_integral_v<T>, std::int64_t, double>;
      number = static_cast<JsonNumber>(_reader.Get<T>());
    });
    return number;
  }

  // Limits the depth, because a class may contain itself.
  void WriteValue(const StoredType& type, const Json& value, int depth = 0) {
    if (depth > MaxDepth || ++_writtenValues > MaxValues) return;
    if (type.IsText())
      WriteText(value.AsText().value_or(""));
    else if (type.IsCollection())
      WriteCollection(type, value.Items(), depth);
    else if (type.IsRecord())
      WriteRecord(type, value, depth);
    else
      WriteNumber(type, value);
  }

  void WriteText(const std::string& text) {
    const std::string shortened = text.substr(0, UINT16_MAX);
    Append(static_cast<std::uint16_t>(shortened.size()));
    _changedContainer += shortened;
  }

  void WriteCollection(const StoredType& type, const Json::List& items, int depth) {
    const bool isDictionary = type.itemTypes.size() == 2;
    Append(static_cast<std::uint16_t>(items.size()));
    for (const Json& item : items)
      for (std::size_t i = 0; i < type.itemTypes.size(); ++i) {
        const bool isPart = isDictionary && i < item.Items().size();
        WriteValue(type.itemTypes[i], isPart ? item.Items()[i] : item, depth + 1);
      }
  }

  void WriteRecord(const StoredType& type, const Json& record, int depth) {
    for (const StoredField& field : _fieldsOfClasses[type.id])
      WriteValue(field.type, record.Get(field.name), depth + 1);
  }

  void WriteNumber(const StoredType& type, const Json& value) {
    VisitNumberType(type.id, [&]<class T>(T) {
      if constexpr (std::is_integral_v<T>)
        Append(static_cast<T>(value.AsInteger().value_or(0)));
      else
        Append(static_cast<T>(value.AsNumber().value_or(NAN)));
    });
  }

  template <class T>
  void Append(T number) {
    std::array<std::uint8_t, sizeof(T)> bytes;
    base::StoreNumber(bytes.data(), number);
    _changedContainer += base::AsText(bytes);
  }

  std::string_view _container;
  Reader _reader;
  std::map<std::uint8_t, std::vector<StoredField>> _fieldsOfClasses;
  std::string _changedContainer;
  int _writtenValues = 0;
};
}  // namespace

std::optional<std::string> ChangeSerializedRecord(std::string_view container,
                                                  const std::function<Json(const Json&)>& change) {
  return SerializedRecordEditor(container).Change(change);
}

}  // namespace fuzz
