// The data in "dp.dat": the player's progress level in each difficulty, and the progress towards the next
// one.
#pragma once

#include <map>

#include "serialization/record.h"

namespace stars {

// Identifies a level. Unlike game::LevelData, it doesn't contain the state of the board.
struct LevelData {
  int Id = 0;
  std::int16_t Difficulty = -1;  // a LevelDifficulty

  bool operator==(const LevelData&) const = default;
};

struct LevelStars : LevelData {
  std::uint8_t Stars = 0;  // from 1 to 3

  bool operator==(const LevelStars&) const = default;
};

struct DiffProgressData {
  int Streak = 0;
  std::int16_t ActiveDifficulty = 0;
  LevelData LastStartedLevel;
  LevelStars LastResolvedLevel;
  std::map<std::int16_t, int> Progress;    // by LevelDifficulty; 0 if missing
  std::map<std::int16_t, int> DiffLevels;  // by LevelDifficulty; 1 if missing or 0

  bool operator==(const DiffProgressData&) const = default;
};

}  // namespace stars

template <>
struct serialization::Record<stars::LevelData> {
  static constexpr RecordInfo Info{.name = "LevelData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &stars::LevelData::Id},
                                     Field{2, &stars::LevelData::Difficulty}};
};

// A derived record stores its own fields before those of its base.
template <>
struct serialization::Record<stars::LevelStars> {
  static constexpr RecordInfo Info{.name = "LevelStars", .classId = 3};
  static constexpr auto Fields =
      std::tuple_cat(std::tuple{Field{3, &stars::LevelStars::Stars}}, Record<stars::LevelData>::Fields);
};

template <>
struct serialization::Record<stars::DiffProgressData> {
  using Data = stars::DiffProgressData;
  static constexpr RecordInfo Info{.name = "DiffProgressData", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &Data::Streak},           Field{2, &Data::ActiveDifficulty},
                                     Field{3, &Data::LastStartedLevel}, Field{4, &Data::LastResolvedLevel},
                                     Field{5, &Data::Progress},         Field{6, &Data::DiffLevels}};
};
