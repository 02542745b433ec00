/*
 * Answers from the saved map of wins, which has the time of a win as its key and the difficulty as
 * its value. A count is a scan over that map, and clearing a difficulty erases its entries and
 * then writes the file.
 */
#include "features/puzzle_of_the_day/rules/statistics_provider.h"

#include <algorithm>
#include <limits>

#include "base/time_utils.h"

namespace puzzle_of_the_day {

// Treats the limits of `range` as UTC, because wins are stored that way.
int SudokuOfTheDayStatisticsProvider::GetValue(base::LevelDifficulty difficulty,
                                               const statistics::DateRange& range) const {
  const auto from = static_cast<std::uint64_t>(base::ConvertToTimestamp(range.From));
  // A range without an end gets the largest possible limit, so it includes all wins from its start
  // on.
  const auto to = range.To ? static_cast<std::uint64_t>(base::ConvertToTimestamp(range.To))
                           : std::numeric_limits<std::uint64_t>::max();
  // The start is included and the end is not. With limits 100 and 200, wins at 100 and 199 count,
  // but a win at 200 doesn't, so adjacent ranges never count it twice.
  return static_cast<int>(std::ranges::count_if(_serialization.Data().Statistic, [&](const auto& win) {
    return win.first >= from && win.first < to && win.second == static_cast<int>(difficulty);
  }));
}

void SudokuOfTheDayStatisticsProvider::ClearStatistics(base::GameMode, base::LevelDifficulty difficulty) {
  SudokuOfTheDaySerializableData& data = _serialization.Data();
  std::erase_if(data.Statistic, [&](const auto& win) { return win.second == static_cast<int>(difficulty); });
  auto& previousWin = data.PrevLevel;
  if (previousWin.Difficulty == static_cast<int>(difficulty)) {
    previousWin.CountryCode.clear();
    previousWin.GlobalPlace = previousWin.LocalPlace = 0;
  }
  _serialization.SaveData();
}

}  // namespace puzzle_of_the_day
