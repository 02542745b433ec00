// The statistics of ordinary games, for each mode and difficulty.
#pragma once

#include <map>
#include <set>

#include "features/statistics/rules/database_statistics_provider.h"

namespace statistics {

class DefaultStatisticsProvider final : public DatabaseStatisticsProvider {
 public:
  using Counts = std::map<base::LevelDifficulty, int>;
  using Filter = std::set<base::LevelDifficulty>;  // empty: all

  explicit DefaultStatisticsProvider(core::DbProvider& database);

  // The wins of every mode, for the difficulties that have any. `lastNDays` below 0 is all time; 0 throws
  // std::out_of_range. Without a database the map stays as it is.
  void GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter = {}) const;
  // Only those from that second on, or those before it. Here 0 days are all time too.
  void GetCompletedGames(Counts& counts, std::int64_t unixTimeStamp, bool greaterSign, int lastNDays,
                         const Filter& filter = {}) const;
};

}  // namespace statistics
