// Writes values into a container, in two passes. The first pass uses a default-constructed Writer, which only
// counts the bytes of the values. The second pass writes them into a buffer of the right size.
#pragma once

#include <bitset>
#include <optional>
#include <string_view>

#include "base/files.h"
#include "base/little_endian.h"
#include "serialization/record.h"
#include "serialization/type_id.h"

namespace serialization {

// The schema of a container: the class of the root record, followed by the classes of all records inside it.
class Schema {
 public:
  // Returns false if the class has already been added.
  bool BeginClass(std::uint8_t id, std::size_t fieldCount);
  void Add(std::uint8_t byte) { _bytes.push_back(byte); }
  const base::Bytes& Bytes() const { return _bytes; }

 private:
  base::Bytes _bytes;
  std::bitset<256> _classes;
};

class Writer {
 public:
  Writer() = default;
  // Writes everything before the root record's first field. `contentSize` is the size of the root record's
  // data in bytes.
  Writer(const RecordInfo& root, const Schema& schema, std::size_t contentSize);

  template <StoredNumber T>
  void Add(T value) {
    if (std::uint8_t* destination = ReserveBytes(sizeof(T))) base::StoreNumber(destination, value);
  }
  void Add(std::string_view text);
  template <class List>
  void AddNumbers(const List& list) {
    using Number = typename List::value_type;
    std::uint8_t* destination = ReserveBytes(list.size() * sizeof(Number));
    if (!destination) return;
    for (const Number number : list) {
      base::StoreNumber(destination, number);
      destination += sizeof(Number);
    }
  }
  // Writes the number of elements in a collection, or of bytes in a string. If the number doesn't fit into
  // two bytes, the whole record is rejected.
  void AddCount(std::size_t count);

  std::size_t Size() const { return _size; }
  bool HasOverflow() const { return _hasOverflow; }
  base::Bytes Finish() && { return std::move(_bytes); }

 private:
  // Reserves the next `size` bytes and returns a pointer to them. Returns null in the first pass, which only
  // counts bytes.
  std::uint8_t* ReserveBytes(std::size_t size) {
    const std::size_t start = _size;
    _size += size;
    return _bytes.empty() ? nullptr : _bytes.data() + start;
  }

  base::Bytes _bytes;
  std::size_t _size = 0;
  bool _hasOverflow = false;
};

void ReportMissingRecord(std::string_view name);
void ReportOversizedRecord(std::string_view name);

}  // namespace serialization
