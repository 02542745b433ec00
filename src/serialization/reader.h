// Reads values from a container (see serializer.h). With the help of the container's schema, it skips values
// that this version of the game doesn't know.
//
// The bytes may come from outside the game, so everything is checked. After the first error, all further
// values are 0 or empty, so it is enough to check `Failed` after reading several values.
#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "base/little_endian.h"
#include "serialization/record.h"
#include "serialization/type_id.h"

namespace serialization {

// A type in the schema. `key` and `element` are the indices of other types in the same schema.
struct StoredType {
  std::uint8_t id = 0;
  std::uint32_t key = 0;
  std::uint32_t element = 0;
};

struct StoredField {
  std::uint8_t index = 0;
  std::uint32_t type = 0;
};

using StoredClass = std::vector<StoredField>;

class Reader {
 public:
  explicit Reader(std::span<const std::uint8_t> container) : _bytes(container) {}

  // Reads the header, the schema and the marker of the root record. Fails if the container has a different
  // root.
  bool Open(const RecordInfo& root);

  template <StoredNumber T>
  T Get() {
    const std::uint8_t* from = Take(sizeof(T));
    return from ? base::LoadNumber<T>(from) : T{};
  }
  std::string GetText();
  std::size_t GetCount() { return Get<std::uint16_t>(); }
  template <class List>
  void GetNumbers(List& list) {
    using Number = typename List::value_type;
    const std::size_t count = GetCount();
    const std::uint8_t* from = Take(count * sizeof(Number));
    list.resize(from ? count : 0);
    for (auto&& number : list) {
      number = base::LoadNumber<Number>(from);
      from += sizeof(Number);
    }
  }

  // Returns null if the schema doesn't contain the class.
  const StoredClass* Find(std::uint8_t classId) const;
  void Skip(const StoredField& field) { Skip(field.type); }

  std::size_t Left() const { return _bytes.size() - _position; }
  bool Failed() const { return !_failure.empty(); }
  const std::string& Failure() const { return _failure; }
  void Fail(std::string reason);
  void FailWithout(const RecordInfo& record);
  // Fails if the field wasn't stored, or if the schema doesn't contain its class.
  void Require(const StoredClass& owner, std::uint8_t index, const RecordInfo& record);

  // Create an Item while you read a record, or another value that may contain values. It protects against
  // malicious containers by limiting the depth of nesting and the number of values without any bytes.
  class Item {
   public:
    explicit Item(Reader& reader);
    ~Item();
    Item(const Item&) = delete;
    Item& operator=(const Item&) = delete;

   private:
    Reader& _reader;
    std::size_t _start;
  };

 private:
  const std::uint8_t* Take(std::size_t size);
  void ReadSchema(std::size_t length);
  std::uint32_t ReadType();
  void Skip(std::uint32_t type);
  void SkipCollection(const StoredType& type);
  void SkipRecord(std::uint8_t classId);

  std::span<const std::uint8_t> _bytes;
  std::size_t _position = 0;
  std::vector<StoredType> _types;
  std::vector<StoredClass> _classes;
  std::array<std::uint16_t, 256> _classNumbers{};  // index in `_classes` plus 1, or 0 if the class is missing
  int _depth = 0;
  int _emptyItems = 0;
  std::string _failure;
};

// Logs why a container can't be read. Also stores the reason in `failure`, unless it is null.
void ReportUnreadable(std::string_view name, const Reader& reader, std::string* failure);

}  // namespace serialization
