// The data in "sudoku_of_the_day.dat": the results, the statistics and the saved game of the puzzle of the
// day. A day is stored as the Unix timestamp of its start in UTC.
//
// Never remove fields 1 to 3. Readers can't skip them, because the class ids of their records (201 and 202)
// are also the type ids of byte and short.
#pragma once

#include "serialization/record.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayPassedLevelSerializableData {
  std::uint64_t Timestamp = 0;  // day of the win
  int GlobalPlace = 0;          // 0 if there is no result yet
  int LocalPlace = 0;
  int Time = 0;  // milliseconds
  std::uint16_t LevelId = 0;
  std::string CountryCode;  // lower case
  std::uint8_t Difficulty = 0;
  float Rating = 0;  // 1 for the first place in the world, close to 0 for the last one

  bool operator==(const SudokuOfTheDayPassedLevelSerializableData&) const = default;
};

struct SudokuOfTheDaySavedLevelSerializableData {
  std::uint64_t TimeStamp = 0;  // day of the saved game; 0 if there is none
  std::uint16_t LevelId = 0;
  std::uint8_t Difficulty = 0;
  std::vector<std::uint8_t> LevelData;  // a board, serialized as LevelDataSerialized

  bool operator==(const SudokuOfTheDaySavedLevelSerializableData&) const = default;
};

struct SudokuOfTheDaySerializableData {
  SudokuOfTheDayPassedLevelSerializableData PassedLevel;
  SudokuOfTheDayPassedLevelSerializableData PrevLevel;
  SudokuOfTheDaySavedLevelSerializableData SavedLevel;
  std::map<std::uint64_t, std::uint8_t> Statistic;  // the won days, with the difficulty of each puzzle
  bool TutorialCompleted = false;
  std::uint64_t FinishPopupLastShowTimestamp = 0;
  bool WidgetEventSent = false;

  bool operator==(const SudokuOfTheDaySerializableData&) const = default;
};

}  // namespace puzzle_of_the_day

namespace serialization {

template <>
struct Record<puzzle_of_the_day::SudokuOfTheDayPassedLevelSerializableData> {
  using Data = puzzle_of_the_day::SudokuOfTheDayPassedLevelSerializableData;
  static constexpr RecordInfo Info{.name = "SudokuOfTheDayPassedLevelSerializableData", .classId = 202};
  static constexpr std::tuple Fields{Field{1, &Data::Timestamp},  Field{2, &Data::GlobalPlace},
                                     Field{3, &Data::LocalPlace}, Field{4, &Data::Time},
                                     Field{5, &Data::LevelId},    Field{6, &Data::CountryCode},
                                     Field{7, &Data::Difficulty}, Field{8, &Data::Rating}};
};

template <>
struct Record<puzzle_of_the_day::SudokuOfTheDaySavedLevelSerializableData> {
  using Data = puzzle_of_the_day::SudokuOfTheDaySavedLevelSerializableData;
  static constexpr RecordInfo Info{.name = "SudokuOfTheDaySavedLevelSerializableData", .classId = 201};
  static constexpr std::tuple Fields{Field{1, &Data::TimeStamp}, Field{2, &Data::LevelId},
                                     Field{3, &Data::Difficulty}, Field{4, &Data::LevelData}};
};

template <>
struct Record<puzzle_of_the_day::SudokuOfTheDaySerializableData> {
  using Data = puzzle_of_the_day::SudokuOfTheDaySerializableData;
  static constexpr RecordInfo Info{
      .name = "SudokuOfTheDaySerializableData", .classId = 200, .payloadType = 20};
  static constexpr std::tuple Fields{
      Field{1, &Data::PassedLevel},       Field{2, &Data::PrevLevel},
      Field{3, &Data::SavedLevel},        Field{4, &Data::Statistic},
      Field{5, &Data::TutorialCompleted}, Field{6, &Data::FinishPopupLastShowTimestamp},
      Field{7, &Data::WidgetEventSent}};
};

}  // namespace serialization
