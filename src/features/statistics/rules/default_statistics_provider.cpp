#include "features/statistics/rules/default_statistics_provider.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "base/runtime.h"
#include "base/time_utils.h"
#include "game/levels/save_database.h"

namespace statistics {

static_assert(static_cast<int>(base::GameType::Default) == 0, "the conditions below name it by its number");

DefaultStatisticsProvider::DefaultStatisticsProvider(core::DbProvider& database)
    : DatabaseStatisticsProvider(
          database, {.isOfKind = "mode = @mode AND game_type = 0 AND difficulty = @difficulty",
                     .completed = "completed_levels",
                     .results = "statistics",
                     // CROSS JOIN makes SQLite start with the few saved games instead of the many rows of
                     // excluded_levels.
                     .inProgress = "saved_progress CROSS JOIN excluded_levels ON excluded_id = id "
                                   "WHERE mode = @mode AND game_type = 0 AND difficulty = @difficulty"}) {}

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, int lastNDays, const Filter& filter) const {
  if (Database().Initialized() && lastNDays == 0) throw std::out_of_range("lastNDays: Cannot be zero");
  GetCompletedGames(counts, std::numeric_limits<std::int64_t>::min(), true, lastNDays, filter);
}

void DefaultStatisticsProvider::GetCompletedGames(Counts& counts, std::int64_t unixTimeStamp,
                                                  bool greaterSign, int lastNDays,
                                                  const Filter& filter) const {
  if (!Database().Initialized()) return;
  std::int64_t from = greaterSign ? unixTimeStamp : std::numeric_limits<std::int64_t>::min();
  const std::int64_t to = greaterSign ? std::numeric_limits<std::int64_t>::max() : unixTimeStamp;
  if (lastNDays > 0)
    from =
        std::max(from, base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow().AddDays(-lastNDays)));
  counts = game::CommonSaveManager(Database()).CountCompletedLevels(from, to);
  if (!filter.empty())
    std::erase_if(counts, [&](const auto& count) { return !filter.contains(count.first); });
}

}  // namespace statistics
