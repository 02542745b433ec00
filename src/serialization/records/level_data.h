// The part of a saved game that changes while the level is played: cells, notes, undo steps and counters. The
// save database stores it as a LevelDataSerialized, which wraps the serialised classic or killer level.
//
// `Cells` contains the digit in each cell, or 0 if the cell is empty. If a hint or the autocomplete entered
// the digit, MaxNumber is added to it. `Edits` contains the notes in each cell: bit n is set for the note n,
// and bit MaxNumber + 1 if a hint wrote the notes. In both arrays, the cell in column x and row y has the
// index x + y * Width.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct LocalLevelSettingsData {
  bool ErrorsLimit = false;
  std::uint8_t Type = 0;  // 0 for ordinary levels, 1 for the daily challenge, 2 for events

  bool operator==(const LocalLevelSettingsData&) const = default;
};

struct LevelStatisticsData {
  int Mistakes = 0;  // mistakes that count towards the limit
  int AllMistakes = 0;
  float TimePlayed = 0;      // in seconds
  float LastActionTime = 0;  // the value of TimePlayed at the last move that earned points
  int Score = 0;
  int Turns = 0;

  bool operator==(const LevelStatisticsData&) const = default;
};

struct LevelAnalyticsData {
  int Erases = 0;
  int HintsUsed = 0;
  int HintsSmartUsed = 0;
  int SecondChanceMistakesUsed = 0;
  int SecondChanceTimeUsed = 0;
  int HintClicks = 0;
  int NotesFilled = 0;
  int PencilOffCount = 0;
  int PencilOnCount = 0;
  int Undos = 0;
  int Attempts = 0;
  int FastModeStateChangesCount = 0;
  // The indices of the cells that received their correct digit in fast mode, without duplicates.
  std::vector<int> FastModeFilledCell;
  int AutocompleteStreaks = 0;
  int AutocompleteCorrections = 0;
  int AutocompleteFills = 0;

  bool operator==(const LevelAnalyticsData&) const = default;
};

struct SelectedCellPositionData {
  int X = 0;
  int Y = 0;

  bool operator==(const SelectedCellPositionData&) const = default;
};

// The board as it was before a move. Undoing the move restores it.
struct BoardSnapshotData {
  std::vector<int> Cells;
  std::vector<int> Edits;
  SelectedCellPositionData SelectedCellPosition;

  bool operator==(const BoardSnapshotData&) const = default;
};

struct LevelSaveData {
  LocalLevelSettingsData LocalSettings;
  LevelStatisticsData Statistics;
  LevelAnalyticsData Analytics;
  std::vector<int> Cells;
  std::vector<int> Edits;
  // Whether each cell has already earned points. Empty in old saved games.
  std::vector<bool> RewardedCells;
  SelectedCellPositionData SelectedCellPosition;
  bool EditEnabled = false;
  std::uint8_t FastMode = 0;               // 0 if fast mode isn't offered, 1 if it is off, 2 if it is on
  std::vector<BoardSnapshotData> History;  // newest first, at most 25
  int HintsCount = 0;

  bool operator==(const LevelSaveData&) const = default;
};

struct ClassicLevelSaveData : LevelSaveData {
  bool operator==(const ClassicLevelSaveData&) const = default;
};

struct KillerLevelSaveData : LevelSaveData {
  bool operator==(const KillerLevelSaveData&) const = default;
};

struct LevelDataSerialized {
  std::uint8_t Type = 0;                // 0 for classic, 1 for killer
  std::vector<std::uint8_t> DataBytes;  // the serialised level; empty for other types

  bool operator==(const LevelDataSerialized&) const = default;
};

// A complete saved game in one record.
struct LevelSaveProgress {
  std::uint8_t Mode = 0;        // GameMode
  std::uint8_t Difficulty = 0;  // LevelDifficulty as a byte
  int Id = 0;
  std::vector<std::uint8_t> Data;   // a serialised LevelDataSerialized
  std::vector<std::uint8_t> Level;  // a serialised LevelConfigSerialized
  std::string Version;              // the game version

  bool operator==(const LevelSaveProgress&) const = default;
};

template <>
struct Record<LocalLevelSettingsData> {
  static constexpr RecordInfo Info{.name = "LocalLevelSettingsData", .classId = 101};
  static constexpr std::tuple Fields{Field{1, &LocalLevelSettingsData::ErrorsLimit},
                                     Field{2, &LocalLevelSettingsData::Type}};
};

template <>
struct Record<LevelStatisticsData> {
  static constexpr RecordInfo Info{.name = "LevelStatisticsData", .classId = 102};
  static constexpr std::tuple Fields{
      Field{1, &LevelStatisticsData::Mistakes},   Field{2, &LevelStatisticsData::AllMistakes},
      Field{3, &LevelStatisticsData::TimePlayed}, Field{4, &LevelStatisticsData::LastActionTime},
      Field{5, &LevelStatisticsData::Score},      Field{6, &LevelStatisticsData::Turns}};
};

template <>
struct Record<LevelAnalyticsData> {
  static constexpr RecordInfo Info{.name = "LevelAnalyticsData", .classId = 103};
  static constexpr std::tuple Fields{Field{1, &LevelAnalyticsData::Erases},
                                     Field{2, &LevelAnalyticsData::HintsUsed},
                                     Field{3, &LevelAnalyticsData::HintsSmartUsed},
                                     Field{4, &LevelAnalyticsData::SecondChanceMistakesUsed},
                                     Field{5, &LevelAnalyticsData::SecondChanceTimeUsed},
                                     Field{6, &LevelAnalyticsData::HintClicks},
                                     Field{7, &LevelAnalyticsData::NotesFilled},
                                     Field{8, &LevelAnalyticsData::PencilOffCount},
                                     Field{9, &LevelAnalyticsData::PencilOnCount},
                                     Field{10, &LevelAnalyticsData::Undos},
                                     Field{11, &LevelAnalyticsData::Attempts},
                                     Field{12, &LevelAnalyticsData::FastModeStateChangesCount},
                                     Field{13, &LevelAnalyticsData::FastModeFilledCell, FieldRule::List},
                                     Field{14, &LevelAnalyticsData::AutocompleteStreaks},
                                     Field{15, &LevelAnalyticsData::AutocompleteCorrections},
                                     Field{16, &LevelAnalyticsData::AutocompleteFills}};
};

template <>
struct Record<SelectedCellPositionData> {
  static constexpr RecordInfo Info{.name = "SelectedCellPositionData", .classId = 104};
  static constexpr std::tuple Fields{Field{1, &SelectedCellPositionData::X},
                                     Field{2, &SelectedCellPositionData::Y}};
};

template <>
struct Record<BoardSnapshotData> {
  static constexpr RecordInfo Info{.name = "BoardSnapshotData", .classId = 105};
  static constexpr std::tuple Fields{Field{1, &BoardSnapshotData::Cells}, Field{2, &BoardSnapshotData::Edits},
                                     Field{3, &BoardSnapshotData::SelectedCellPosition, FieldRule::Required}};
};

template <>
struct Record<LevelSaveData> {
  static constexpr RecordInfo Info{.name = "LevelSaveData", .classId = 100, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &LevelSaveData::LocalSettings, FieldRule::Required},
                                     Field{2, &LevelSaveData::Statistics, FieldRule::Required},
                                     Field{3, &LevelSaveData::Analytics, FieldRule::Required},
                                     Field{4, &LevelSaveData::Cells},
                                     Field{5, &LevelSaveData::Edits},
                                     Field{6, &LevelSaveData::RewardedCells},
                                     Field{7, &LevelSaveData::SelectedCellPosition, FieldRule::Required},
                                     Field{8, &LevelSaveData::EditEnabled},
                                     Field{9, &LevelSaveData::FastMode},
                                     Field{10, &LevelSaveData::History},
                                     Field{11, &LevelSaveData::HintsCount}};
};

template <>
struct Record<ClassicLevelSaveData> {
  static constexpr RecordInfo Info{.name = "ClassicLevelSaveData", .classId = 110, .payloadType = 11};
  static constexpr auto Fields = Record<LevelSaveData>::Fields;
};

template <>
struct Record<KillerLevelSaveData> {
  static constexpr RecordInfo Info{.name = "KillerLevelSaveData", .classId = 120, .payloadType = 12};
  static constexpr auto Fields = Record<LevelSaveData>::Fields;
};

template <>
struct Record<LevelDataSerialized> {
  static constexpr RecordInfo Info{.name = "LevelDataSerialized", .classId = 130, .payloadType = 13};
  static constexpr std::tuple Fields{Field{0, &LevelDataSerialized::Type},
                                     Field{1, &LevelDataSerialized::DataBytes}};
};

template <>
struct Record<LevelSaveProgress> {
  static constexpr RecordInfo Info{.name = "LevelSaveProgress", .classId = 180, .payloadType = 18};
  static constexpr std::tuple Fields{
      Field{1, &LevelSaveProgress::Mode},  Field{2, &LevelSaveProgress::Difficulty},
      Field{3, &LevelSaveProgress::Id},    Field{4, &LevelSaveProgress::Data},
      Field{5, &LevelSaveProgress::Level}, Field{6, &LevelSaveProgress::Version}};
};

}  // namespace serialization
