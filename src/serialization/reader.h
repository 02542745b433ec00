// Reads values from a container (see serializer.h). The container describes its own fields in a schema, so
// the reader can skip fields that this version of the game doesn't know about.
//
// The bytes may come from outside the game, so everything is checked. After the first error, all further
// values are 0 or empty. So you can read several values first and check Failed() at the end.
#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "base/little_endian.h"
#include "serialization/record.h"
#include "serialization/type_id.h"

namespace serialization {

// The type of a stored value. `element` is the element type of a collection, and `key` is the key type of a
// dictionary. Both are indices in Reader::_types.
struct SchemaType {
  std::uint8_t id = 0;
  std::uint32_t key = 0;
  std::uint32_t element = 0;
};

struct SchemaField {
  std::uint8_t index = 0;
  std::uint32_t type = 0;
};

using SchemaClass = std::vector<SchemaField>;

class Reader {
 public:
  explicit Reader(std::span<const std::uint8_t> container) : _bytes(container) {}

  // Reads everything before the root record's first field: the header, the schema and the root record's class
  // id. Fails if `root` has a different class id.
  bool Open(const RecordInfo& root);

  template <StoredNumber T>
  T Get() {
    const std::uint8_t* bytes = TakeBytes(sizeof(T));
    return bytes ? base::LoadNumber<T>(bytes) : T{};
  }
  std::string GetText();
  std::size_t GetCount() { return Get<std::uint16_t>(); }
  template <class List>
  void GetNumbers(List& list) {
    using Number = typename List::value_type;
    const std::size_t count = GetCount();
    const std::uint8_t* bytes = TakeBytes(count * sizeof(Number));
    list.resize(bytes ? count : 0);
    for (auto&& number : list) {
      number = base::LoadNumber<Number>(bytes);
      bytes += sizeof(Number);
    }
  }

  // Returns null if the schema doesn't contain the class.
  const SchemaClass* Find(std::uint8_t classId) const;
  void Skip(const SchemaField& field) { SkipValue(field.type); }

  std::size_t RemainingBytes() const { return _bytes.size() - _position; }
  bool Failed() const { return !_failure.empty(); }
  const std::string& Failure() const { return _failure; }
  void Fail(std::string reason);
  void FailForMissing(const RecordInfo& record);
  // Calls Fail() unless `owner` has a field with this index and the schema describes `record`.
  void RequireField(const SchemaClass& owner, std::uint8_t index, const RecordInfo& record);

  // Create a NestingGuard before you read a record, or any other value that may contain more values, and keep
  // it alive until you're done. To protect against malicious containers, it limits the nesting depth and the
  // number of values that take up no bytes.
  class NestingGuard {
   public:
    explicit NestingGuard(Reader& reader);
    ~NestingGuard();
    NestingGuard(const NestingGuard&) = delete;
    NestingGuard& operator=(const NestingGuard&) = delete;

   private:
    Reader& _reader;
    std::size_t _start;
  };

 private:
  const std::uint8_t* TakeBytes(std::size_t size);
  void ReadSchema(std::size_t length);
  std::uint32_t ReadType();
  void SkipValue(std::uint32_t typeIndex);
  void SkipCollection(const SchemaType& type);
  void SkipRecord(std::uint8_t classId);

  std::span<const std::uint8_t> _bytes;
  std::size_t _position = 0;
  std::vector<SchemaType> _types;
  std::vector<SchemaClass> _classes;
  std::array<std::uint16_t, 256> _classNumbers{};  // position in `_classes`, counted from 1; 0 if missing
  int _depth = 0;
  int _emptyItems = 0;
  std::string _failure;
};

// Logs why a container can't be read. Also stores the reason in `failure`, unless it is null.
void ReportUnreadable(std::string_view name, const Reader& reader, std::string* failure);

}  // namespace serialization
