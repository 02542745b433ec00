// Objects and lists are written as separate records, breadth first. Objects with the same class and members
// share one class description.
#include <cstring>
#include <deque>
#include <map>

#include "core/legacy/object_graph.h"
#include "core/legacy/object_graph_format.h"

namespace core {

namespace {
class GraphWriter {
 public:
  base::Bytes Write(const Json& root) {
    Put(GraphRecord::Header);
    for (const std::int32_t number : {1, -1, 1, 0}) Put(number);
    _pendingRecords.push_back({&root, 1});
    for (; !_pendingRecords.empty(); _pendingRecords.pop_front())
      WriteRecord(*_pendingRecords.front().value, _pendingRecords.front().id);
    Put(GraphRecord::End);
    return std::move(_bytes);
  }

 private:
  struct PendingRecord {
    const Json* value;
    std::int32_t id;
  };

  template <class T>
  void Put(T value) {
    const std::size_t offset = _bytes.size();
    _bytes.resize(offset + sizeof value);
    std::memcpy(_bytes.data() + offset, &value, sizeof value);
  }
  void PutText(std::string_view text) {
    std::size_t size = text.size();
    for (; size > 127; size >>= 7) Put(static_cast<std::uint8_t>(size | 128));
    Put(static_cast<std::uint8_t>(size));
    _bytes.insert(_bytes.end(), text.begin(), text.end());
  }
  void PutSize(std::size_t size) { Put(static_cast<std::int32_t>(size)); }

  void WriteRecord(const Json& value, std::int32_t id) {
    if (value.IsObject())
      WriteObject(value.Members(), id);
    else if (value.IsList())
      WriteList(value.Items(), id);
    else
      WriteText(*value.AsText(), id);
  }

  void WriteText(std::string_view text, std::int32_t id) {
    Put(GraphRecord::Text);
    Put(id);
    PutText(text);
  }

  void WriteObject(const Json::Object& members, std::int32_t id) {
    std::string className;
    std::vector<std::string_view> memberNames;
    for (const auto& [member, value] : members)
      if (member == ClassMember)
        className = value.AsText().value_or("");
      else
        memberNames.push_back(member);
    const auto [shape, isNew] = _shapes.try_emplace({className, memberNames}, id);
    Put(isNew ? GraphRecord::SystemClass : GraphRecord::ClassWithId);
    Put(id);
    if (isNew) {
      PutText(className);
      PutSize(memberNames.size());
      for (const std::string_view member : memberNames) PutText(member);
      for (std::size_t i = 0; i < memberNames.size(); ++i) Put(GraphType::Object);
    } else {
      Put(shape->second);
    }
    for (const auto& [member, value] : members)
      if (member != ClassMember) WriteSlot(value);
  }

  void WriteList(const Json::List& items, std::int32_t id) {
    const bool isPlain = !items.empty() && std::ranges::all_of(items, IsSmallInteger);
    Put(isPlain ? GraphRecord::PrimitiveArray : GraphRecord::ObjectArray);
    Put(id);
    PutSize(items.size());
    if (isPlain) Put(GraphPrimitive::Int32);
    for (const Json& item : items)
      if (isPlain)
        Put(static_cast<std::int32_t>(*item.AsInteger()));
      else
        WriteSlot(item);
  }

  static bool IsSmallInteger(const Json& value) {
    return value.IsInteger() && std::in_range<std::int32_t>(*value.AsInteger());
  }

  void WriteSlot(const Json& value) {
    if (value.IsObject() || value.IsList()) {
      Put(GraphRecord::Reference);
      Put(++_lastId);
      _pendingRecords.push_back({&value, _lastId});
    } else if (value.IsText()) {
      WriteText(*value.AsText(), ++_lastId);
    } else if (value.IsNull()) {
      Put(GraphRecord::Null);
    } else {
      Put(GraphRecord::TypedPrimitive);
      WritePrimitive(value);
    }
  }

  void WritePrimitive(const Json& value) {
    if (IsSmallInteger(value)) {
      Put(GraphPrimitive::Int32);
      Put(static_cast<std::int32_t>(*value.AsInteger()));
    } else if (value.IsInteger()) {
      Put(GraphPrimitive::Int64);
      Put(*value.AsInteger());
    } else if (value.IsNumber()) {
      Put(GraphPrimitive::Double);
      Put(*value.AsNumber());
    } else {
      Put(GraphPrimitive::Boolean);
      Put(static_cast<std::uint8_t>(*value.AsBool()));
    }
  }

  base::Bytes _bytes;
  std::deque<PendingRecord> _pendingRecords;
  std::map<std::pair<std::string, std::vector<std::string_view>>, std::int32_t> _shapes;
  std::int32_t _lastId = 1;
};
}  // namespace

base::Bytes WriteObjectGraph(const Json& root) {
  if (root.IsObject() || root.IsList() || root.IsText()) return GraphWriter().Write(root);
  // A plain value can't be a record by itself, so wrap it in an object with the member "value__". Serialized
  // .NET enums have the same form.
  return GraphWriter().Write(Json::Object{{"value__", root}});
}

}  // namespace core
