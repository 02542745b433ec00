#include "features/statistics/rules/default_statistics_provider.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "game/levels/saves/played_levels.h"

namespace statistics {

static_assert(static_cast<int>(base::GameType::Default) == 0, "the conditions below name it by its number");

static constexpr std::int64_t EarliestTimestamp = std::numeric_limits<std::int64_t>::min();
static constexpr std::int64_t LatestTimestamp = std::numeric_limits<std::int64_t>::max();

static constexpr std::string_view OrdinaryLevelCondition =
    "mode = @mode AND game_type = 0 AND difficulty = @difficulty";

DefaultStatisticsProvider::DefaultStatisticsProvider(core::DbProvider& database)
    : DatabaseStatisticsProvider(
          database, {.levelCondition = OrdinaryLevelCondition,
                     .winsTable = "completed_levels",
                     .resultsTable = "statistics",
                     // CROSS JOIN makes SQLite start with the few saved games instead of the many rows of
                     // excluded_levels.
                     .savedGamesTable = "saved_progress CROSS JOIN excluded_levels ON excluded_id = id",
                     .savedGamesCondition = OrdinaryLevelCondition}) {}

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter) const {
  if (!Database().Initialized()) return;
  if (lastNDays == 0) throw std::out_of_range("lastNDays: Cannot be zero");
  counts = CountWins(EarliestTimestamp, LatestTimestamp, lastNDays, filter);
}

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, std::int64_t limit,
                                                  bool countsWinsSinceLimit, int lastNDays,
                                                  const Filter& filter) const {
  if (!Database().Initialized()) return;
  counts = countsWinsSinceLimit ? CountWins(limit, LatestTimestamp, lastNDays, filter)
                                : CountWins(EarliestTimestamp, limit, lastNDays, filter);
}

DefaultStatisticsProvider::Counts DefaultStatisticsProvider::CountWins(std::int64_t startTime,
                                                                       std::int64_t endTime, int lastNDays,
                                                                       const Filter& filter) const {
  if (lastNDays > 0) {
    const base::DateTime firstDay = base::Runtime::Current().clock->UtcNow().AddDays(-lastNDays);
    startTime = std::max(startTime, base::ToUnixTimestamp(firstDay));
  }
  Counts wins = game::CommonSaveManager(Database()).CountCompletedLevels(startTime, endTime);
  const auto isFilteredOut = [&](const auto& difficultyAndCount) {
    return !filter.contains(difficultyAndCount.first);
  };
  if (!filter.empty()) std::erase_if(wins, isFilteredOut);
  return wins;
}

}  // namespace statistics
