// The format of classic and killer levels in a level pack. Each level is a resource that contains one of
// these records, and the resource's name is the level id in decimal. In every array, the cell in column x and
// row y has the index x + y * width.
#pragma once

#include "serialization/record.h"

namespace game {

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

}  // namespace game

template <>
struct serialization::Record<game::ClassicData> {
  using Data = game::ClassicData;
  static constexpr RecordInfo Info{.name = "ClassicData", .classId = 70, .payloadType = 7};
  static constexpr std::tuple Fields{Field{1, &Data::Id}, Field{2, &Data::ConstValues},
                                     Field{3, &Data::IdealValues}};
};

template <>
struct serialization::Record<game::KillerData> {
  using Data = game::KillerData;
  static constexpr RecordInfo Info{.name = "KillerData", .classId = 90, .payloadType = 9};
  static constexpr std::tuple Fields{Field{1, &Data::Id}, Field{2, &Data::ConstValues},
                                     Field{3, &Data::IdealValues}, Field{4, &Data::Groups}};
};
