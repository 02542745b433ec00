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

  // Counts the wins of all modes for each difficulty that has any. A negative `lastNDays` means all time, and
  // 0 throws std::out_of_range. If there is no database, does nothing.
  void GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter = {}) const;
  // Counts only wins from this time on, or only earlier wins if `greaterSign` is false. In this overload, 0
  // days also means all time.
  void GetCompletedGames(Counts& counts, std::int64_t unixTimeStamp, bool greaterSign, int lastNDays,
                         const Filter& filter = {}) const;
};

}  // namespace statistics
