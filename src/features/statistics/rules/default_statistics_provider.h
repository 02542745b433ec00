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

  // Replaces `counts` with the number of wins at each difficulty in the last `lastNDays` days. A negative
  // `lastNDays` means all time, and 0 throws std::out_of_range.
  void GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter = {}) const;
  // Counts only the wins since `limit` (in Unix seconds), or only those before it if `countsWinsSinceLimit`
  // is false. In this overload, a `lastNDays` of 0 also means all time.
  void GetCompletedGames(Counts& counts, std::int64_t limit, bool countsWinsSinceLimit, int lastNDays,
                         const Filter& filter = {}) const;

 private:
  // Both times are in Unix seconds. A `lastNDays` of 0 or less means that only these times limit the period.
  Counts CountWins(std::int64_t startTime, std::int64_t endTime, int lastNDays, const Filter& filter) const;
};

}  // namespace statistics
