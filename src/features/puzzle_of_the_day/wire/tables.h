// The rows of the three tables shipped with the game, which are created with `make-levels tables`, and the
// settings of the simulated leaderboard.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/terms/game_modes.h"
#include "core/json/json.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayLevelData {
  int Id = 0;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int First = 0;  // the fastest player's time in seconds
  int Last = 0;   // the slowest players' time in seconds
};

struct SudokuOfTheDayCountryData {
  std::string Code;
  float Share = 0;  // fraction of all players who live in the country
};

struct SudokuOfTheDayShareData {
  float Share = 0;  // fraction of the day's players who finish in the hour
};

struct ResultPercentageIncrease {
  std::vector<float> Values;  // by what percentage each boundary exceeds the previous one
};

struct SudokuOfTheDayResultsDiffData {
  std::map<base::LevelDifficulty, ResultPercentageIncrease> ResultIncreaseByDifficulty;
};

struct SudokuOfTheDayTopProbabilityData {
  // For each segment boundary (see score_segments.h), the relative probability that it is chosen as a
  // country's best time.
  std::vector<int> probability;
};

struct LeaderboardSettings {
  SudokuOfTheDayResultsDiffData DiffData;
  SudokuOfTheDayTopProbabilityData TopProbabilityData;
};

// The remote configuration value "info".
struct CountryInfo {
  std::string code;
};
struct InfoConfig {
  CountryInfo country;
};

// The level that was chosen for a day, as stored in the preferences.
struct SOTDLockedLevelInfo {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int Id = 0;
  std::int64_t DateStamp = 0;
};

}  // namespace puzzle_of_the_day

namespace core {

template <>
struct JsonRecord<puzzle_of_the_day::SudokuOfTheDayLevelData> {
  using Row = puzzle_of_the_day::SudokuOfTheDayLevelData;
  static constexpr std::tuple Fields{JsonField{"Id", &Row::Id}, JsonField{"Difficulty", &Row::Difficulty},
                                     JsonField{"First", &Row::First}, JsonField{"Last", &Row::Last}};
};

template <>
struct JsonRecord<puzzle_of_the_day::SudokuOfTheDayCountryData> {
  using Row = puzzle_of_the_day::SudokuOfTheDayCountryData;
  static constexpr std::tuple Fields{JsonField{"Code", &Row::Code}, JsonField{"Share", &Row::Share}};
};

template <>
struct JsonRecord<puzzle_of_the_day::SudokuOfTheDayShareData> {
  static constexpr std::tuple Fields{JsonField{"Share", &puzzle_of_the_day::SudokuOfTheDayShareData::Share}};
};

template <>
struct JsonRecord<puzzle_of_the_day::ResultPercentageIncrease> {
  static constexpr std::tuple Fields{
      JsonField{"Values", &puzzle_of_the_day::ResultPercentageIncrease::Values}};
};

template <>
struct JsonRecord<puzzle_of_the_day::SudokuOfTheDayResultsDiffData> {
  using Data = puzzle_of_the_day::SudokuOfTheDayResultsDiffData;
  static constexpr std::tuple Fields{
      JsonField{"ResultIncreaseByDifficulty", &Data::ResultIncreaseByDifficulty}};
};

template <>
struct JsonRecord<puzzle_of_the_day::SudokuOfTheDayTopProbabilityData> {
  using Data = puzzle_of_the_day::SudokuOfTheDayTopProbabilityData;
  static constexpr std::tuple Fields{JsonField{"probability", &Data::probability}};
};

template <>
struct JsonRecord<puzzle_of_the_day::LeaderboardSettings> {
  using Data = puzzle_of_the_day::LeaderboardSettings;
  static constexpr std::tuple Fields{JsonField{"DiffData", &Data::DiffData},
                                     JsonField{"TopProbabilityData", &Data::TopProbabilityData}};
};

template <>
struct JsonRecord<puzzle_of_the_day::CountryInfo> {
  static constexpr std::tuple Fields{JsonField{"code", &puzzle_of_the_day::CountryInfo::code}};
};

template <>
struct JsonRecord<puzzle_of_the_day::InfoConfig> {
  static constexpr std::tuple Fields{JsonField{"country", &puzzle_of_the_day::InfoConfig::country}};
};

template <>
struct JsonRecord<puzzle_of_the_day::SOTDLockedLevelInfo> {
  using Lock = puzzle_of_the_day::SOTDLockedLevelInfo;
  static constexpr std::tuple Fields{JsonField{"Mode", &Lock::Mode},
                                     JsonField{"Difficulty", &Lock::Difficulty}, JsonField{"Id", &Lock::Id},
                                     JsonField{"DateStamp", &Lock::DateStamp}};
};

}  // namespace core
