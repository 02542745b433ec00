// What one query of the statistics answers, and the sources that can be asked. Nothing is counted up while
// the player plays: every figure is worked out from the saved games when it is wanted.
#pragma once

#include <optional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace statistics {

// Local times; `From` is inside, `To` is not, and none is no bound.
struct DateRange {
  std::optional<base::DateTime> From;
  std::optional<base::DateTime> To;
  friend bool operator==(const DateRange&, const DateRange&) = default;
};

// A page shows a dash for what is absent. Times are seconds.
struct StatisticsData {
  base::LevelDifficulty LevelDifficulty = base::LevelDifficulty::Easy;
  int GamesStarted = 0;  // those that ended, and those in progress
  int GamesWon = 0;
  std::optional<int> BestScore;
  std::optional<int> AverageScore;
  std::optional<float> WinRate;  // 1 is all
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

// A failure of the database reaches the caller of either as core::DbException.
class IStatisticsProvider {
 public:
  virtual ~IStatisticsProvider() = default;
  virtual void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) = 0;
  // Whether any game ended or was saved in the range.
  virtual bool IsCommonStatisticsExists(base::GameMode mode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const = 0;
};

class IStatisticsDataProvider {
 public:
  virtual ~IStatisticsDataProvider() = default;
  // None when there is nothing to show.
  virtual std::optional<StatisticsData> GetData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                const DateRange& range) const = 0;
};

}  // namespace statistics
