/*
 * Counts and deletes entries in the record of won puzzles, which maps the start of a day to a
 * difficulty. It keeps no copy, so both functions work directly on the record's map.
 */
#include "features/statistics/rules/sudoku_of_the_day_statistics_provider.h"

#include <algorithm>
#include <limits>

#include "base/time_utils.h"

namespace statistics {

// Treats the limits of `range` as UTC, because wins are stored that way.
int SudokuOfTheDayStatisticsProvider::GetValue(base::LevelDifficulty difficulty,
                                               const DateRange& range) const {
  const auto from = static_cast<std::uint64_t>(base::ConvertToTimestamp(range.From));
  // A range without an end gets the largest possible timestamp. The end itself is excluded, so
  // adjacent ranges don't count a win twice.
  const auto to = range.To ? static_cast<std::uint64_t>(base::ConvertToTimestamp(range.To))
                           : std::numeric_limits<std::uint64_t>::max();
  return static_cast<int>(std::ranges::count_if(_record.Statistic(), [&](const auto& win) {
    return win.first >= from && win.first < to && win.second == static_cast<int>(difficulty);
  }));
}

void SudokuOfTheDayStatisticsProvider::ClearStatistics(base::GameMode, base::LevelDifficulty difficulty) {
  std::erase_if(_record.Statistic(),
                [&](const auto& win) { return win.second == static_cast<int>(difficulty); });
  if (_record.PrevLevelDifficulty() == difficulty) _record.ForgetPrevLevelPlaces();
  // Saving comes last, so that both the deleted wins and the forgotten places are stored.
  _record.SaveData();
}

}  // namespace statistics
