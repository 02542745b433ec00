// Statistics of ordinary levels for each game mode and difficulty.
#pragma once

#include <map>
#include <set>

#include "features/statistics/rules/database_statistics_provider.h"

namespace statistics {

class DefaultStatisticsProvider final : public DatabaseStatisticsProvider {
 public:
  explicit DefaultStatisticsProvider(core::DbProvider& database);

  // --- currently unused

  using Counts = std::map<base::LevelDifficulty, int>;
  using Filter = std::set<base::LevelDifficulty>;  // empty: all difficulties

  // Replaces `counts` with the number of wins at each difficulty in the last `lastNDays` days. A negative
  // `lastNDays` means all time, and 0 throws std::out_of_range.
  void GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter = {}) const;
  // Counts only the wins since `limit` (in Unix seconds), or only those before it if `countsWinsSinceLimit`
  // is false. In this overload, a `lastNDays` of 0 also means all time.
  void GetCompletedGames(Counts& counts, std::int64_t limit, bool countsWinsSinceLimit, int lastNDays,
                         const Filter& filter = {}) const;
};

}  // namespace statistics
