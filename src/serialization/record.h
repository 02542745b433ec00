// How a struct that is stored or sent is described: once, by the table of its fields. Its bytes, the
// schema that travels with them and the reader all come from that table.
//
//   struct HintsData { std::uint16_t Amount = 0; };
//
//   template <>
//   struct Record<HintsData> {
//     static constexpr RecordInfo Info{.name = "HintsData", .classId = 40, .payloadType = 4};
//     static constexpr std::tuple Fields{Field{1, &HintsData::Amount}};
//   };
//
// A field keeps its index and its type for ever; a new one takes the next free index. What a file was
// written without keeps the value that a new struct has.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

namespace serialization {

struct RecordInfo {
  std::string_view name;
  // Unique within a container. Below 200 when the record stands inside another one.
  std::uint8_t classId = 0;
  // Of a record that has a container of its own; every container belongs to one of these.
  std::uint16_t payloadType = 0;
};

enum class FieldRule : std::uint8_t {
  None,
  List,     // its vectors are lists; without this they are arrays. Readers don't care, the schema tells
  Required  // a record inside this one without which the whole is worth nothing: the read fails
};

template <class Owner, class Value>
struct Field {
  constexpr Field(std::uint8_t fieldIndex, Value Owner::*fieldMember, FieldRule fieldRule = FieldRule::None)
      : index(fieldIndex), member(fieldMember), rule(fieldRule) {}

  std::uint8_t index;
  Value Owner::*member;
  FieldRule rule;
};

// `Info`, `Fields` (in the order in which they are stored) and, where a record has such a rule,
// `static void Mend(T&)`, which puts right what was read.
template <class T>
struct Record;

}  // namespace serialization
