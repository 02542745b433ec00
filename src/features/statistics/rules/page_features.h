// Interfaces for optional features that add something to the statistics pages.
#pragma once

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class IUsersBeatenPercentileProvider {
 public:
  virtual ~IUsersBeatenPercentileProvider() = default;
  // Returns the percentage of players who need `seconds` or less.
  virtual int GetPercentile(base::LevelDifficulty difficulty, float seconds) const = 0;
};

class ISudokuOfTheDayStatistics {
 public:
  virtual ~ISudokuOfTheDayStatistics() = default;
  virtual bool IsAvailable() const = 0;  // the player can play the puzzle of the day
  // Returns the number of won puzzles.
  virtual int GetValue(base::LevelDifficulty difficulty, const DateRange& range) const = 0;
  virtual void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) = 0;
};

class IBestScoresStatistics {
 public:
  virtual ~IBestScoresStatistics() = default;
  // Returns true if the page shows the best scores of the day, the week, the month and all time.
  virtual bool Available() const = 0;
  virtual void AddBestScores(base::LevelDifficulty difficulty, StatisticsData& data) = 0;
  virtual bool SeparateByDifficulty() const = 0;
  virtual void ResetScore(std::optional<base::LevelDifficulty> difficulty) = 0;
};

}  // namespace statistics
