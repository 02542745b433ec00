// The part of a saved game that contains the puzzle and its limits. Only TimeLimit can change while the level
// is played. The save database stores this part as a LevelConfigSerialized, which wraps the serialised
// classic or killer puzzle.
//
// Reading a record doesn't check whether its sizes, cells and cages match. The code that creates a level
// from the record does. In every array, the cell in column x and row y has the index x + y * Width.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct LevelSaveConfig {
  std::uint8_t Mode = 0;        // GameMode
  std::uint8_t Difficulty = 0;  // LevelDifficulty as a byte, so Undefined is 255
  int LevelId = 0;
  std::vector<int> CellsData;            // the solution
  std::vector<int> CellsVisibilityData;  // nonzero for cells whose digit is shown from the start
  int Height = 0;
  int Width = 0;
  int MaxNumber = 0;
  int MaxMistakesCount = 0;
  // In seconds, or 0 for no limit. If the time runs out and the player gets a second chance, TimeLimit is
  // increased. OriginTimeLimit keeps the original value.
  int TimeLimit = 0;
  int OriginTimeLimit = 0;

  bool operator==(const LevelSaveConfig&) const = default;
};

struct ClassicLevelSaveConfig : LevelSaveConfig {
  int NonetHeight = 0;
  int NonetWidth = 0;

  bool operator==(const ClassicLevelSaveConfig&) const = default;
};

struct KillerLevelSaveConfig : ClassicLevelSaveConfig {
  std::vector<std::vector<int>> Groups;  // the cages, as lists of cell indices

  bool operator==(const KillerLevelSaveConfig&) const = default;
};

struct LevelConfigSerialized {
  std::uint8_t Type = 0;                // 0 for classic, 1 for killer
  std::vector<std::uint8_t> DataBytes;  // the serialised puzzle; empty for other types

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

// A derived record stores its own fields before the inherited ones.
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
