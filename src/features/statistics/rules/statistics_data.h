// The result of a statistics query, and the interfaces for such queries.
#pragma once

#include <optional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace statistics {

// A period that includes `From` but not `To`. std::nullopt means no limit. The limits are in local time, or
// in UTC for puzzles of the day.
struct DateRange {
  std::optional<base::DateTime> From;
  std::optional<base::DateTime> To;
  friend bool operator==(const DateRange&, const DateRange&) = default;
};

// The statistics for one page and period. Times are in seconds. The page shows a dash for missing values.
struct StatisticsData {
  base::LevelDifficulty LevelDifficulty = base::LevelDifficulty::Easy;
  int GamesStarted = 0;  // including lost levels and saved games
  int GamesWon = 0;
  std::optional<int> BestScore;
  std::optional<int> AverageScore;
  std::optional<float> WinRate;  // from 0 to 1
  std::optional<float> BestTime;
  std::optional<float> AverageTime;
  std::optional<int> CurrentWinStreak;
  std::optional<int> BestWinStreak;
  std::optional<int> DaysStreak;
  std::optional<int> WinsWithNoMistakes;
  std::optional<int> CupsWon;
  int SudokuOfTheDayWon = 0;
  int DailyBestScore = 0;
  int WeeklyBestScore = 0;
  int MonthlyBestScore = 0;
  int AllTimeBestScore = 0;
};

// All functions of IStatisticsProvider and IStatisticsDataProvider may throw core::DbException.
class IStatisticsProvider {
 public:
  virtual ~IStatisticsProvider() = default;
  virtual void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) = 0;
  // Returns whether any level ended or was saved in this range.
  virtual bool IsCommonStatisticsExists(base::GameMode mode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const = 0;
};

class IStatisticsDataProvider {
 public:
  virtual ~IStatisticsDataProvider() = default;
  // Returns std::nullopt if there is nothing to show.
  virtual std::optional<StatisticsData> GetData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                const DateRange& range) const = 0;
};

}  // namespace statistics
