// Interfaces of other features that add something to the statistics pages. If a feature is off, the pages
// leave its part out.
#pragma once

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class IUsersBeatenPercentileProvider {
 public:
  virtual ~IUsersBeatenPercentileProvider() = default;
  // Returns how many per cent of the players need this time or less.
  virtual int GetPercentile(base::LevelDifficulty difficulty, float seconds) const = 0;
};

class IBestScoresStatistics {
 public:
  virtual ~IBestScoresStatistics() = default;
  // If this is true, these scores replace the best and the average score on the page.
  virtual bool Available() const = 0;
  virtual void AddBestScores(base::LevelDifficulty difficulty, StatisticsData& data) = 0;
  virtual bool SeparateByDifficulty() const = 0;
  virtual void ResetScore(std::optional<base::LevelDifficulty> difficulty) = 0;
};

}  // namespace statistics
