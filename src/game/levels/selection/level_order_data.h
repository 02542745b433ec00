// The order in which the player gets the levels of each difficulty.
#pragma once

#include "serialization/record.h"

namespace game {

// "diff_order.dat": for each difficulty, the position of the next level in its list of levels.
struct DifficultiesOrderData {
  std::map<int, int> Orders{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {6, 0}, {7, 0}};

  bool operator==(const DifficultiesOrderData&) const = default;
};

// The ids of all levels of one difficulty, in a fixed order. Only some players get the levels in this order.
// The file with this list ships with the game.
struct LevelOrderData {
  std::vector<int> Levels;

  bool operator==(const LevelOrderData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::DifficultiesOrderData> {
  using Data = game::DifficultiesOrderData;
  static constexpr RecordInfo Info{.name = "DifficultiesOrderData", .classId = 230, .payloadType = 23};
  static constexpr std::tuple Fields{Field{1, &Data::Orders}};
};

template <>
struct serialization::Record<game::LevelOrderData> {
  using Data = game::LevelOrderData;
  static constexpr RecordInfo Info{.name = "LevelOrderData", .classId = 240, .payloadType = 24};
  static constexpr std::tuple Fields{Field{1, &Data::Levels, FieldRule::List}};
};
