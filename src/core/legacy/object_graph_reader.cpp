// A file consists of numbered records, which can refer to each other, even to later ones. So all records are
// read before the JSON tree is built. The total number of values is limited, because a small file can refer
// to the same large record many times.
#include <cstring>
#include <stdexcept>
#include <unordered_map>

#include "base/time_utils.h"
#include "core/legacy/object_graph.h"
#include "core/legacy/object_graph_format.h"

namespace core {

namespace {
// Applies to both passes: to records nested inside each other while reading, and to references
// followed while building.
constexpr int MaxDepth = 32;
// Each pass may count this many values, see Read().
constexpr std::size_t MaxValues = 2'000'000;
constexpr std::size_t LibraryIdSize = 4;

// Thrown for data that can't be read. ReadObjectGraph() catches it and turns it into std::nullopt.
struct GraphError : std::runtime_error {
  using runtime_error::runtime_error;
};

// A plain value, or the number of the record that contains the value.
struct Slot {
  Json value;
  // Zero means that `value` holds the value itself. A default slot is therefore a null.
  std::int32_t reference = 0;
};

// `primitive` matters for Primitive and PrimitiveArray. The defaults describe an element that is
// stored as a record of its own.
struct MemberType {
  GraphType type = GraphType::Object;
  GraphPrimitive primitive = GraphPrimitive::Null;
};

// members[i] and types[i] belong together. Objects of the same class share one shape, because the
// data describes a class once and then refers back to it.
struct ClassShape {
  std::string name;
  std::vector<std::string> members;
  std::vector<MemberType> types;
};

struct Record {
  enum class Kind { Text, List, Object } kind = Kind::List;
  // In an object, slots[i] is the value of shape->members[i].
  std::vector<Slot> slots;                  // a text record has one slot, with the text itself
  std::shared_ptr<const ClassShape> shape;  // only for objects
};

// Removes what the compiler has added to a member name: "<Id>k__BackingField" and "LevelConfig+Id" both
// become "Id".
std::string RemoveCompilerAdditions(std::string name) {
  // The part before the plus goes first, so that a '<' behind it moves to the start. For
  // "<Id>k__BackingField", `end` is then 3, and the two characters from index 1 are "Id".
  if (const std::size_t plus = name.rfind('+'); plus != std::string::npos) name.erase(0, plus + 1);
  const std::size_t end = name.find(">k__");
  return name.starts_with('<') && end != std::string::npos ? name.substr(1, end - 1) : name;
}

// Returns how many bytes follow the first byte of a character in UTF-8.
int CountContinuationBytes(unsigned char firstByte) {
  // The largest limit must be tested first. 0xE2, which begins "€", gives 2, and ASCII gives 0.
  if (firstByte >= 0xF0) return 3;
  if (firstByte >= 0xE0) return 2;
  return firstByte >= 0xC0 ? 1 : 0;
}

// Reads primitive values, such as numbers, text and dates, from the bytes of an object graph.
class GraphStream {
 public:
  explicit GraphStream(std::span<const std::uint8_t> bytes) : _bytes(bytes) {}

  bool HasMore() const { return _position < _bytes.size(); }
  template <class T>
  T Next() {
    T value;
    // Values can start at any position, so they are copied instead of read through a cast pointer.
    // An enum read this way can hold a number without a name, which the callers must expect.
    std::memcpy(&value, ReadBytes(sizeof value).data(), sizeof value);
    return value;
  }
  std::span<const std::uint8_t> ReadBytes(std::size_t size) {
    // Compares with what is left, because `_position + size` could overflow for a huge size.
    if (size > _bytes.size() - _position) throw GraphError("unexpected end of the data");
    _position += size;
    return _bytes.subspan(_position - size, size);
  }
  template <class T>
  T Peek() const {
    // Reads from a copy of the stream, so the position of this one doesn't change.
    return GraphStream(*this).Next<T>();
  }
  void Skip(std::size_t size) { ReadBytes(size); }

  std::string NextText() {
    // The length comes in groups of 7 bits, lowest first, and a byte below 128 is the last. The
    // bytes 172 and 2 give 44 + (2 << 7) = 300. A fifth byte that announces another one is
    // rejected.
    std::size_t size = 0;
    for (int shift = 0;; shift += 7) {
      const auto byte = Next<std::uint8_t>();
      size |= static_cast<std::size_t>(byte & 127) << shift;
      if (byte < 128) break;
      if (shift == 28) throw GraphError("invalid length");
    }
    const auto text = ReadBytes(size);
    return {text.begin(), text.end()};
  }

  Json NextPrimitive(GraphPrimitive type) {
    switch (type) {
      case GraphPrimitive::Boolean:
        // Read as a byte, because a bool must not hold anything but 0 or 1.
        return Next<std::uint8_t>() != 0;
      case GraphPrimitive::Byte:
        return NextInteger<std::uint8_t>();
      case GraphPrimitive::SByte:
        return NextInteger<std::int8_t>();
      case GraphPrimitive::Int16:
        return NextInteger<std::int16_t>();
      case GraphPrimitive::UInt16:
        return NextInteger<std::uint16_t>();
      case GraphPrimitive::Int32:
        return NextInteger<std::int32_t>();
      case GraphPrimitive::UInt32:
        return NextInteger<std::uint32_t>();
      case GraphPrimitive::Int64:
      case GraphPrimitive::TimeSpan:
      case GraphPrimitive::UInt64:
        return NextInteger<std::int64_t>();
      case GraphPrimitive::Single:
        return Json::FromNumber(Next<float>());
      case GraphPrimitive::Double:
        return Next<double>();
      // A decimal is stored as text and stays text, which keeps all its digits.
      case GraphPrimitive::Decimal:
      case GraphPrimitive::String:
        return NextText();
      case GraphPrimitive::DateTime:
        return NextDate();
      case GraphPrimitive::Char:
        return NextCharacter();
      case GraphPrimitive::Null:
        return {};
    }
    throw GraphError("unknown primitive type");
  }

 private:
  Json NextDate() {
    const auto packed = Next<std::uint64_t>();
    // The lower 62 bits are the ticks and the upper two the kind. The mask rules out negative
    // ticks, so checking the upper limit is enough. Kind 3 is treated as 2.
    const auto ticks = static_cast<std::int64_t>(packed & ((std::uint64_t{1} << 62) - 1));
    if (ticks > base::DateTime::MaxTicks) throw GraphError("invalid date");
    return base::ToIsoText(
        base::DateTime(ticks, static_cast<base::DateKind>(std::min<std::uint64_t>(packed >> 62, 2))));
  }
  Json NextCharacter() {
    std::string text(1, Next<char>());
    // A character takes one to four bytes without a length before it, so its first byte has to
    // tell how many follow.
    const int continuationBytes = CountContinuationBytes(static_cast<unsigned char>(text[0]));
    for (int i = 0; i < continuationBytes; ++i) text += Next<char>();
    return text;
  }
  template <class T>
  Json NextInteger() {
    // The cast picks the constructor of Json: a std::uint32_t would match several equally well.
    return static_cast<std::int64_t>(Next<T>());
  }

  std::span<const std::uint8_t> _bytes;
  std::size_t _position = 0;
};

// Works in two passes over one object's state: ReadRecord() and its helpers fill `_records` from
// the stream, then BuildJson() follows the references from the root. An instance is good for a
// single Read(), since the stream doesn't rewind.
class GraphReader {
 public:
  explicit GraphReader(std::span<const std::uint8_t> bytes) : _stream(bytes) {}

  Json Read() {
    if (_stream.Next<GraphRecord>() != GraphRecord::Header)
      throw GraphError("the data is not a serialized object graph");
    constexpr std::size_t UnusedHeaderSize = 12;
    const auto root = _stream.Next<std::int32_t>();
    _stream.Skip(UnusedHeaderSize);
    while (_stream.HasMore()) {
      const auto kind = _stream.Next<GraphRecord>();
      if (kind == GraphRecord::End) break;
      // The returned slot isn't needed, because the record is now in `_records` and is found by
      // its number.
      ReadRecord(kind, 0);
    }
    // Building gets a fresh budget. It can need far more values than reading, as a record is
    // expanded again for each reference to it.
    _valueCount = 0;
    return BuildJson({{}, root}, 0);
  }

 private:
  void CountValues(std::size_t values) {
    _valueCount += values;
    if (_valueCount > MaxValues) throw GraphError("too large");
  }

  // Reads the next value. Objects, lists and text are added to `_records`, and a reference to them is
  // returned.
  Slot ReadRecord(GraphRecord kind, int depth) {
    if (depth > MaxDepth) throw GraphError("nested too deeply");
    // Libraries can precede the actual value. Their number and name are read just to get past
    // them.
    while (kind == GraphRecord::Library) {
      _stream.Skip(LibraryIdSize);
      _stream.NextText();
      kind = _stream.Next<GraphRecord>();
    }
    // Nulls and typed primitives have no number, so they must be handled before the next four
    // bytes are taken as one.
    if (kind == GraphRecord::Null) return {};
    if (kind == GraphRecord::TypedPrimitive) return {_stream.NextPrimitive(_stream.Next<GraphPrimitive>())};
    const auto id = _stream.Next<std::int32_t>();
    // A reference has no body; its number is that of the target, which may not have been read yet.
    if (kind != GraphRecord::Reference) _records[id] = ReadBody(kind, id, depth);
    return {{}, id};
  }

  Record ReadBody(GraphRecord kind, std::int32_t id, int depth) {
    switch (kind) {
      case GraphRecord::Text:
        return {Record::Kind::Text, {{_stream.NextText()}}, nullptr};
      case GraphRecord::ClassWithId: {
        // The number is that of an earlier object which brought the full description of the class.
        const auto known = _shapes.find(_stream.Next<std::int32_t>());
        if (known == _shapes.end()) throw GraphError("unknown class");
        return ReadMembers(known->second, depth);
      }
      case GraphRecord::SystemClass:
        // The shape is stored before the members are read, so that a member can be an object of
        // the same class, as in a linked list.
        return ReadMembers(_shapes[id] = ReadShape(false), depth);
      case GraphRecord::Class:
        return ReadMembers(_shapes[id] = ReadShape(true), depth);
      case GraphRecord::Array:
        return ReadArray(depth);
      case GraphRecord::PrimitiveArray: {
        // Needs its own statement: the size precedes the type in the data, and C++ doesn't fix the
        // order in which arguments are evaluated.
        const auto size = _stream.Next<std::int32_t>();
        return ReadElements(size, {GraphType::Primitive, _stream.Next<GraphPrimitive>()}, depth);
      }
      case GraphRecord::ObjectArray:
      case GraphRecord::TextArray:
        return ReadElements(_stream.Next<std::int32_t>(), {}, depth);
      default:
        throw GraphError("unknown record type");
    }
  }

  std::shared_ptr<const ClassShape> ReadShape(bool hasLibrary) {
    auto shape = std::make_shared<ClassShape>();
    shape->name = _stream.NextText();
    const auto count = _stream.Next<std::int32_t>();
    for (std::int32_t i = 0; i < count; ++i)
      shape->members.push_back(RemoveCompilerAdditions(_stream.NextText()));
    // The data lists the types of all members first and their details afterwards, hence two loops.
    // For an Int32 and a String the bytes are 0, 1 and then 8.
    for (std::int32_t i = 0; i < count; ++i) shape->types.push_back({_stream.Next<GraphType>(), {}});
    for (MemberType& type : shape->types) type = ReadTypeDetails(type.type);
    if (hasLibrary) _stream.Skip(LibraryIdSize);
    return shape;
  }

  MemberType ReadTypeDetails(GraphType type) {
    if (type == GraphType::Primitive || type == GraphType::PrimitiveArray)
      return {type, _stream.Next<GraphPrimitive>()};
    // These names and library numbers aren't used, but skipping them keeps the stream aligned with
    // the next entry.
    if (type == GraphType::SystemClass || type == GraphType::Class) _stream.NextText();
    if (type == GraphType::Class) _stream.Skip(LibraryIdSize);
    return {type, GraphPrimitive::Null};
  }

  Slot ReadSlot(MemberType type, int depth) {
    CountValues(1);
    // A primitive has no record type before it, since the shape or the array already gives its
    // type.
    if (type.type == GraphType::Primitive) return {_stream.NextPrimitive(type.primitive)};
    return ReadRecord(_stream.Next<GraphRecord>(), depth + 1);
  }

  Record ReadMembers(std::shared_ptr<const ClassShape> shape, int depth) {
    Record record{Record::Kind::Object, {}, std::move(shape)};
    for (const MemberType type : record.shape->types) record.slots.push_back(ReadSlot(type, depth));
    return record;
  }

  // Reads an array. If it has several dimensions, its elements become one list, row by row.
  Record ReadArray(int depth) {
    constexpr std::uint8_t FirstKindWithLowerBounds = 3;
    const bool hasLowerBounds = _stream.Next<std::uint8_t>() >= FirstKindWithLowerBounds;
    const auto rank = _stream.Next<std::int32_t>();
    if (rank < 1 || rank > 4) throw GraphError("invalid array");
    std::int64_t size = 1;
    for (std::int32_t i = 0; i < rank; ++i) {
      // A negative length counts as 0. Checking after each factor keeps the product from
      // overflowing: at most 2,000,000 is multiplied by less than 2^31. Lengths of 2 and 3 give 6
      // elements.
      size *= std::max(_stream.Next<std::int32_t>(), 0);
      if (size > static_cast<std::int64_t>(MaxValues)) throw GraphError("too large");
    }
    // There is one lower bound of four bytes per dimension. They are dropped, as a JSON list
    // starts at 0.
    if (hasLowerBounds) _stream.Skip(static_cast<std::size_t>(rank) * 4);
    return ReadElements(size, ReadTypeDetails(_stream.Next<GraphType>()), depth);
  }

  Record ReadElements(std::int64_t size, MemberType type, int depth) {
    Record record;
    while (static_cast<std::int64_t>(record.slots.size()) < size) {
      // Primitives aren't peeked at, because a plain value of 13 or 14 would look like a run of
      // nulls. Null merely stands for "no run" here.
      const GraphRecord next =
          type.type == GraphType::Primitive ? GraphRecord::Null : _stream.Peek<GraphRecord>();
      if (next != GraphRecord::ManyNulls && next != GraphRecord::ManyNulls256) {
        record.slots.push_back(ReadSlot(type, depth));
        continue;
      }
      _stream.Skip(1);
      const std::int64_t count =
          next == GraphRecord::ManyNulls ? _stream.Next<std::int32_t>() : _stream.Next<std::uint8_t>();
      if (count < 1 || count > size) throw GraphError("invalid array");
      // Must happen before the resize, because a few bytes can announce a huge run. With a size of
      // 5, a text, a run of 3 and a text bring the slots to 1, 4 and 5.
      CountValues(static_cast<std::size_t>(count));
      record.slots.resize(record.slots.size() + static_cast<std::size_t>(count));
    }
    return record;
  }

  Json BuildJson(const Slot& slot, int depth) {
    CountValues(1);
    if (slot.reference == 0) return slot.value;
    // Also ends cycles: a list that contains itself fails at depth 33.
    if (depth > MaxDepth) throw GraphError("nested too deeply or cyclic");
    const auto found = _records.find(slot.reference);
    if (found == _records.end()) throw GraphError("missing record");
    const Record& record = found->second;
    if (record.kind == Record::Kind::Text) return record.slots[0].value;
    if (record.kind == Record::Kind::Object) return BuildObject(record, depth);
    Json::List items;
    for (const Slot& item : record.slots) items.push_back(BuildJson(item, depth + 1));
    return items;
  }

  Json BuildObject(const Record& record, int depth) {
    // The class name comes first, and the members follow in the order of the shape.
    Json::Object members{{std::string(ClassMember), record.shape->name}};
    for (std::size_t i = 0; i < record.slots.size(); ++i)
      members.emplace_back(record.shape->members[i], BuildJson(record.slots[i], depth + 1));
    return SimplifyStandardClass(std::move(members));
  }

  // Simplifies serialized .NET objects: enums become numbers, and lists and stacks become JSON lists.
  static Json SimplifyStandardClass(Json object) {
    // .NET keeps the number of an enum in this field, so {"$class":"Mode","value__":2} becomes 2.
    if (const Json* value = object.Find("value__")) return *value;
    const Json* size = object.Find("_size");
    const Json* items = object.Find("_items") ? object.Find("_items") : object.Find("_array");
    if (!size || !items || !items->IsList()) return object;
    Json::List list = items->Items();
    // The array behind a .NET list is often larger than the list. With a `_size` of 2,
    // [7,8,null,null] becomes [7,8]. A negative or unreadable size gives an empty list, and one
    // that is too large adds nothing.
    const auto count = static_cast<std::size_t>(std::max<std::int64_t>(size->AsInteger().value_or(0), 0));
    if (count < list.size()) list.resize(count);
    return list;
  }

  GraphStream _stream;
  std::unordered_map<std::int32_t, Record> _records;
  // The key is the number of the object that introduced the class.
  std::unordered_map<std::int32_t, std::shared_ptr<const ClassShape>> _shapes;
  std::size_t _valueCount = 0;
};
}  // namespace

std::optional<Json> ReadObjectGraph(std::span<const std::uint8_t> bytes, std::string* failure) {
  try {
    // Nothing of a partly read graph is returned. `failure` is set just when reading fails, and
    // may be null.
    return GraphReader(bytes).Read();
  } catch (const GraphError& error) {
    if (failure) *failure = error.what();
    return std::nullopt;
  }
}

}  // namespace core
