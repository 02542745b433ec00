// Takes values out of a container and passes over those that this version of the game doesn't know, by
// the schema that the container carries.
//
// The bytes may come from anywhere, so nothing in them is believed. The first failure sticks: from then
// on every value reads as nothing, and whoever reads looks at `Failed` once per step, not per value.
#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "base/little_endian.h"
#include "serialization/record.h"
#include "serialization/type_id.h"

namespace serialization {

// What a schema says of a value. `key` and `element` are places of further types in the same schema.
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

  // Header, schema and the marker of the root record, which must be this one.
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

  // None when the schema lacks it.
  const StoredClass* Find(std::uint8_t classId) const;
  void Skip(const StoredField& field) { Skip(field.type); }

  std::size_t Left() const { return _bytes.size() - _position; }
  bool Failed() const { return !_failure.empty(); }
  const std::string& Failure() const { return _failure; }
  void Fail(std::string reason);
  void FailWithout(const RecordInfo& record);
  // Fails when that field is not stored, or its class is not in the schema.
  void Require(const StoredClass& owner, std::uint8_t index, const RecordInfo& record);

  // Stands around a record or a value that may hold others. Bounds what a hostile container can make us
  // do: how deep things nest, and how many there are of those that take no bytes.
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
  std::array<std::uint16_t, 256> _placeOfClass{};  // counts from 1; 0: not there
  int _depth = 0;
  int _emptyItems = 0;
  std::string _failure;
};

// Logs why a container can't be read, and hands the reason on to who wants it.
void ReportUnreadable(std::string_view name, const Reader& reader, std::string* failure);

}  // namespace serialization
