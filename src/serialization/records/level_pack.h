// The format of classic and killer levels in a level pack. Each level is a resource that contains one of
// these records, and the resource's name is the level id in decimal. In every array, the cell in column x and
// row y has the index x + y * width.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct ClassicData {
  int Id = 0;
  std::vector<std::uint8_t> ConstValues;  // nonzero for cells whose digit is shown from the start
  std::vector<std::uint8_t> IdealValues;  // the solution

  bool operator==(const ClassicData&) const = default;
};

struct KillerData {
  int Id = 0;
  std::vector<std::uint8_t> ConstValues;
  std::vector<std::uint8_t> IdealValues;
  std::vector<std::vector<std::uint8_t>> Groups;  // the cages, as lists of cell indices

  bool operator==(const KillerData&) const = default;
};

template <>
struct Record<ClassicData> {
  static constexpr RecordInfo Info{.name = "ClassicData", .classId = 70, .payloadType = 7};
  static constexpr std::tuple Fields{Field{1, &ClassicData::Id}, Field{2, &ClassicData::ConstValues},
                                     Field{3, &ClassicData::IdealValues}};
};

template <>
struct Record<KillerData> {
  static constexpr RecordInfo Info{.name = "KillerData", .classId = 90, .payloadType = 9};
  static constexpr std::tuple Fields{Field{1, &KillerData::Id}, Field{2, &KillerData::ConstValues},
                                     Field{3, &KillerData::IdealValues}, Field{4, &KillerData::Groups}};
};

}  // namespace serialization
