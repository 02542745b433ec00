/*
 * Supplies the tables and conditions for ordinary levels; the queries themselves are in the base
 * class. The two GetCompletedGames overloads don't use those queries. They work out a time window,
 * let CommonSaveManager count the wins in it, and then remove the difficulties that the filter
 * doesn't contain.
 */
#include "features/statistics/rules/default_statistics_provider.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "game/levels/saves/played_levels.h"

namespace statistics {

// Serves both the ended levels and the saved games, so the column names must be valid in both sets
// of tables.
static constexpr std::string_view OrdinaryLevelCondition =
    "mode = @mode AND game_type = @game_type AND difficulty = @difficulty";

DefaultStatisticsProvider::DefaultStatisticsProvider(core::DbProvider& database)
    : DatabaseStatisticsProvider(
          database, base::GameType::Default,
          {.levelCondition = OrdinaryLevelCondition,
           .winsTable = "completed_levels",
           .resultsTable = "statistics",
           // CROSS JOIN makes SQLite start with the few saved games instead of the many rows of
           // excluded_levels.
           .savedGamesTable = "saved_progress CROSS JOIN excluded_levels ON excluded_id = id",
           .savedGamesCondition = OrdinaryLevelCondition}) {}

// --- currently unused

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter) const {
  // This check comes first: before the database is initialized, `counts` stays as it is, and even
  // a `lastNDays` of 0 doesn't throw.
  if (!Database().Initialized()) return;
  if (lastNDays == 0) throw std::out_of_range("lastNDays: Cannot be zero");
  constexpr std::int64_t Earliest = std::numeric_limits<std::int64_t>::min();
  // The earliest possible time as a lower limit excludes nothing, so only `lastNDays` narrows the
  // window.
  GetCompletedGames(counts, Earliest, /*countsWinsSinceLimit*/ true, lastNDays, filter);
}

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, std::int64_t limit,
                                                  bool countsWinsSinceLimit, int lastNDays,
                                                  const Filter& filter) const {
  if (!Database().Initialized()) return;
  std::int64_t startTime = std::numeric_limits<std::int64_t>::min();
  std::int64_t endTime = std::numeric_limits<std::int64_t>::max();
  (countsWinsSinceLimit ? startTime : endTime) = limit;
  // The days are counted back from the current moment, not from midnight. The later start wins:
  // with a limit 5 days ago and a `lastNDays` of 7, the window starts 5 days ago.
  if (lastNDays > 0) {
    const base::DateTime firstDay = base::Runtime::Current().clock->UtcNow().AddDays(-lastNDays);
    startTime = std::max(startTime, base::ToUnixTimestamp(firstDay));
  }
  counts = game::CommonSaveManager(Database()).CountCompletedLevels(startTime, endTime);
  // Filtered difficulties are missing from the map afterwards; they are not set to 0.
  if (!filter.empty())
    std::erase_if(counts,
                  [&](const auto& difficultyAndCount) { return !filter.contains(difficultyAndCount.first); });
}

}  // namespace statistics
