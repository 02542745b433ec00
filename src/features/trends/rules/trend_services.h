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

struct TrendServices {
  const ui::LocalizationController& Texts;
  core::IDataProvider& SavedValues;
  const IDateProvider& Dates;
  const statistics::IUsersBeatenPercentileProvider& Percentiles;
  const TrendsConfigContainer& Config;
  // Returns statistics that already include the level that was just won.
  std::function<std::optional<statistics::StatisticsData>(const statistics::StatisticsParameters&)>
      Statistics;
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
