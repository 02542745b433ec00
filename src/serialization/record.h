// Describes a struct that is stored or sent, with a table of its fields. The table determines how the struct
// is written and read, and the schema that is stored with it.
//
//   struct HintsData { std::uint16_t Amount = 0; };
//
//   template <>
//   struct Record<HintsData> {
//     static constexpr RecordInfo Info{.name = "HintsData", .classId = 40, .payloadType = 4};
//     static constexpr std::tuple Fields{Field{1, &HintsData::Amount}};
//   };
//
// Never change the index or the type of a field. A new field gets the next free index. If stored data doesn't
// contain a field, the field keeps its default value.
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
  // Unique within a container. Must be below 200 if the record is stored inside another one.
  std::uint8_t classId = 0;
  // The type of the container, for records that are stored in a container of their own.
  std::uint16_t payloadType = 0;
};

enum class FieldRule : std::uint8_t {
  None,
  List,  // stores vectors as lists instead of arrays; readers accept both
  // For a record inside this one: if it is missing, reading the whole record fails.
  Required
};

template <class Owner, class Value>
struct Field {
  constexpr Field(std::uint8_t fieldIndex, Value Owner::*fieldMember, FieldRule fieldRule = FieldRule::None)
      : index(fieldIndex), member(fieldMember), rule(fieldRule) {}

  std::uint8_t index;
  Value Owner::*member;
  FieldRule rule;
};

// Specialise this template for each record. `Fields` lists the fields in the order in which they are stored.
// An optional function `static void Mend(T&)` corrects a record after it has been read.
template <class T>
struct Record;

}  // namespace serialization
