// Describes how a struct is stored or sent, with a table of its fields. This table is used to write and read
// the struct, and to create the schema that is stored with it.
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
  // Unique within a container. If the record is stored inside another one, the id must be below 200, because
  // higher ids stand for basic types.
  std::uint8_t classId = 0;
  // Identifies the type of file or message. Only set for top-level records, which make up a whole file or
  // message.
  std::uint16_t payloadType = 0;
};

enum class FieldRule : std::uint8_t {
  None,
  List,  // stores vectors as lists instead of arrays; readers accept both
  // Only for fields that are records themselves: if the field is missing, reading the whole record fails.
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
// An optional function `static void Correct(T&)` corrects a record after it has been read.
template <class T>
struct Record;

}  // namespace serialization
