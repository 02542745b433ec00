// The fixed half of a saved game: the puzzle as it was started. The save database holds a
// LevelConfigSerialized, which wraps the container of a classic or a killer configuration.
//
// The reader takes sizes, cells and cages as they are stored; whoever builds a level from them checks
// that they fit together. The cell in column x and row y is element x + y * Width of every array.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct LevelSaveConfig {
  std::uint8_t Mode = 0;        // GameMode
  std::uint8_t Difficulty = 0;  // LevelDifficulty, low byte: Undefined is 255 and stays 255
  int LevelId = 0;
  std::vector<int> CellsData;            // the solution
  std::vector<int> CellsVisibilityData;  // not 0 where the digit is given
  int Height = 0;
  int Width = 0;
  int MaxNumber = 0;
  int MaxMistakesCount = 0;
  int TimeLimit = 0;  // seconds, 0 for none; grows with second chances
  int OriginTimeLimit = 0;

  bool operator==(const LevelSaveConfig&) const = default;
};

struct ClassicLevelSaveConfig : LevelSaveConfig {
  int NonetHeight = 0;
  int NonetWidth = 0;

  bool operator==(const ClassicLevelSaveConfig&) const = default;
};

struct KillerLevelSaveConfig : ClassicLevelSaveConfig {
  std::vector<std::vector<int>> Groups;  // the cages, as indices of their cells

  bool operator==(const KillerLevelSaveConfig&) const = default;
};

struct LevelConfigSerialized {
  std::uint8_t Type = 0;                // 0 classic, 1 killer
  std::vector<std::uint8_t> DataBytes;  // that configuration's container; empty for other kinds

  bool operator==(const LevelConfigSerialized&) const = default;
};

template <>
struct Record<LevelSaveConfig> {
  static constexpr RecordInfo Info{.name = "LevelSaveConfig", .classId = 140, .payloadType = 14};
  static constexpr std::tuple Fields{Field{1, &LevelSaveConfig::Mode},
                                     Field{2, &LevelSaveConfig::Difficulty},
                                     Field{3, &LevelSaveConfig::LevelId},
                                     Field{4, &LevelSaveConfig::CellsData},
                                     Field{5, &LevelSaveConfig::CellsVisibilityData},
                                     Field{6, &LevelSaveConfig::Height},
                                     Field{7, &LevelSaveConfig::Width},
                                     Field{8, &LevelSaveConfig::MaxNumber},
                                     Field{9, &LevelSaveConfig::MaxMistakesCount},
                                     Field{10, &LevelSaveConfig::TimeLimit},
                                     Field{11, &LevelSaveConfig::OriginTimeLimit}};
};

// A derived record stores its own fields before those of its base.
template <>
struct Record<ClassicLevelSaveConfig> {
  static constexpr RecordInfo Info{.name = "ClassicLevelSaveConfig", .classId = 150, .payloadType = 15};
  static constexpr auto Fields = std::tuple_cat(std::tuple{Field{12, &ClassicLevelSaveConfig::NonetHeight},
                                                           Field{13, &ClassicLevelSaveConfig::NonetWidth}},
                                                Record<LevelSaveConfig>::Fields);
};

template <>
struct Record<KillerLevelSaveConfig> {
  static constexpr RecordInfo Info{.name = "KillerLevelSaveConfig", .classId = 160, .payloadType = 16};
  static constexpr auto Fields = std::tuple_cat(std::tuple{Field{14, &KillerLevelSaveConfig::Groups}},
                                                Record<ClassicLevelSaveConfig>::Fields);
};

template <>
struct Record<LevelConfigSerialized> {
  static constexpr RecordInfo Info{.name = "LevelConfigSerialized", .classId = 170, .payloadType = 17};
  static constexpr std::tuple Fields{Field{0, &LevelConfigSerialized::Type},
                                     Field{1, &LevelConfigSerialized::DataBytes}};
};

}  // namespace serialization
