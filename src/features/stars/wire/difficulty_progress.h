// "dp.dat": the stars and levels collected toward the next level of each difficulty.
#pragma once

#include "serialization/record.h"

namespace serialization {

namespace diff_progress {
// Names a level; not the state of a game.
struct LevelData {
  int Id = 0;
  std::int16_t Difficulty = -1;  // LevelDifficulty

  bool operator==(const LevelData&) const = default;
};
}  // namespace diff_progress

struct LevelStars : diff_progress::LevelData {
  std::uint8_t Stars = 0;  // 1..3

  bool operator==(const LevelStars&) const = default;
};

struct DiffProgressData {
  int Streak = 0;
  std::int16_t ActiveDifficulty = 0;
  diff_progress::LevelData LastStartedLevel;
  LevelStars LastResolvedLevel;
  std::map<std::int16_t, int> Progress;    // by LevelDifficulty; a missing one counts as 0
  std::map<std::int16_t, int> DiffLevels;  // by LevelDifficulty; a missing one and 0 count as 1

  bool operator==(const DiffProgressData&) const = default;
};

template <>
struct Record<diff_progress::LevelData> {
  static constexpr RecordInfo Info{.name = "LevelData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &diff_progress::LevelData::Id},
                                     Field{2, &diff_progress::LevelData::Difficulty}};
};

// A derived record stores its own fields before those of its base.
template <>
struct Record<LevelStars> {
  static constexpr RecordInfo Info{.name = "LevelStars", .classId = 3};
  static constexpr auto Fields =
      std::tuple_cat(std::tuple{Field{3, &LevelStars::Stars}}, Record<diff_progress::LevelData>::Fields);
};

template <>
struct Record<DiffProgressData> {
  static constexpr RecordInfo Info{.name = "DiffProgressData", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{
      Field{1, &DiffProgressData::Streak},           Field{2, &DiffProgressData::ActiveDifficulty},
      Field{3, &DiffProgressData::LastStartedLevel}, Field{4, &DiffProgressData::LastResolvedLevel},
      Field{5, &DiffProgressData::Progress},         Field{6, &DiffProgressData::DiffLevels}};
};

}  // namespace serialization
