/*
 * Stands in for the record of the puzzle of the day with plain public fields, so that a test can
 * set the wins and the previous difficulty beforehand and check afterwards whether the places were
 * forgotten and how often data was saved.
 */
#pragma once

#include "features/statistics/rules/sudoku_of_the_day_statistics_provider.h"

namespace test {

struct FakePuzzleRecord final : statistics::ISudokuOfTheDayRecord {
  bool IsEnabled() const override { return true; }
  bool IsAvailable() const override { return true; }
  std::map<std::uint64_t, std::uint8_t>& Statistic() override { return wins; }
  base::LevelDifficulty PrevLevelDifficulty() const override { return previousDifficulty; }
  void ForgetPrevLevelPlaces() override { hasLeaderboardPlaces = false; }
  void SaveData() override { ++saves; }

  std::map<std::uint64_t, std::uint8_t> wins;
  base::LevelDifficulty previousDifficulty = base::LevelDifficulty::Easy;
  bool hasLeaderboardPlaces = true;
  int saves = 0;
};

}  // namespace test
