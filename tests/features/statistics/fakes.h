#pragma once

#include "features/statistics/rules/sudoku_of_the_day_statistics_provider.h"

namespace test {

struct FakePuzzleRecord final : statistics::ISudokuOfTheDayRecord {
  bool IsEnabled() const override { return true; }
  bool IsAvailable() const override { return true; }
  std::map<std::uint64_t, std::uint8_t>& Statistic() override { return wins; }
  base::LevelDifficulty PrevLevelDifficulty() const override { return previous; }
  void ForgetPrevLevelPlaces() override { hasPlaces = false; }
  void SaveData() override { ++saves; }

  std::map<std::uint64_t, std::uint8_t> wins;
  base::LevelDifficulty previous = base::LevelDifficulty::Easy;
  bool hasPlaces = true;
  int saves = 0;
};

}  // namespace test
