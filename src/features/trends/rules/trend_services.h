// What the trends (progress lines on the win screen) need from the rest of the game: saved values, statistics
// and texts.
#pragma once

#include <functional>
#include <optional>

#include "core/saves/data_provider.h"
#include "features/statistics/rules/page_features.h"
#include "features/statistics/rules/statistics_utils.h"
#include "features/trends/rules/date_provider.h"
#include "features/trends/rules/trends_config.h"

namespace ui {
class LocalizationController;
}

namespace trends {

// Reads statistics, and caches the latest all-time ones, because several trends need them after a win.
class CachedStatistics {
 public:
  using Result = std::optional<statistics::StatisticsData>;
  using Reader = std::function<Result(const statistics::StatisticsParameters&)>;

  explicit CachedStatistics(Reader read) : _read(std::move(read)) {}
  Result Get(const statistics::StatisticsParameters& parameters);
  void Clear() { _allTimeStatistics.reset(); }

 private:
  Reader _read;
  std::optional<std::pair<statistics::StatisticsParameters, Result>> _allTimeStatistics;
};

struct TrendServices {
  const ui::LocalizationController& Texts;
  core::IDataProvider& SavedValues;
  const IDateProvider& Dates;
  const statistics::IUsersBeatenPercentileProvider& Percentiles;
  const TrendsConfigContainer& Config;
  CachedStatistics& Statistics;  // after a win, they already include it
  // Returns the number of daily challenges won at one difficulty, which `Statistics` doesn't provide.
  std::function<int(base::GameMode, base::LevelDifficulty)> DailyWins;

  int IncreaseCount(std::string_view key) const;  // adds 1 to a saved number and returns the sum
  // Returns an empty record if there are no statistics.
  statistics::StatisticsData GetStatistics(const GameKind& kind,
                                           const statistics::DateRange& range = {}) const;
  int GetWins(const GameKind& kind) const;  // total wins at this difficulty
  std::string GetDifficultyName(const GameKind& kind) const;
  std::string FormatPercent(float percent) const;
};

}  // namespace trends
