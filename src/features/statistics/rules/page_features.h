// What a page of the statistics asks of features that stand above it. It does without while they are not
// bound.
#pragma once

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class IUsersBeatenPercentileProvider {
 public:
  virtual ~IUsersBeatenPercentileProvider() = default;
  // How many of a hundred players need no more than that time.
  virtual int GetPercentile(base::LevelDifficulty difficulty, float seconds) const = 0;
};

class IBestScoresStatistics {
 public:
  virtual ~IBestScoresStatistics() = default;
  virtual bool Available() const = 0;  // then they take the place of the best and the average score
  virtual void AddBestScores(base::LevelDifficulty difficulty, StatisticsData& data) = 0;
  virtual bool SeparateByDifficulty() const = 0;
  virtual void ResetScore(std::optional<base::LevelDifficulty> difficulty) = 0;
};

}  // namespace statistics
