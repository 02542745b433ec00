// Statistics of ordinary levels for each game mode and difficulty.
#pragma once

#include <map>
#include <set>

#include "features/statistics/rules/database_statistics_provider.h"

namespace statistics {

class DefaultStatisticsProvider final : public DatabaseStatisticsProvider {
 public:
  using Counts = std::map<base::LevelDifficulty, int>;
  using Filter = std::set<base::LevelDifficulty>;  // empty: all difficulties

  explicit DefaultStatisticsProvider(core::DbProvider& database);

  // Counts the player's wins in the last `lastNDays` days by difficulty, across all game modes. Difficulties
  // without wins are left out. A negative `lastNDays` counts all wins, and 0 throws std::out_of_range. Does
  // nothing if there is no database.
  void GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter = {}) const;
  // Counts only the wins since `unixTimeStamp`, or only the earlier ones if `greaterSign` is false. In this
  // overload, `lastNDays` can also be 0, which means all time.
  void GetCompletedGames(Counts& counts, std::int64_t unixTimeStamp, bool greaterSign, int lastNDays,
                         const Filter& filter = {}) const;
};

}  // namespace statistics
