// Gives other features access to the statistics of ordinary levels and daily challenges.
#pragma once

#include "features/statistics/rules/statistics_data.h"

namespace statistics {

struct StatisticsParameters {
  base::GameType GameType = base::GameType::Default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  DateRange Range;
  friend bool operator==(const StatisticsParameters&, const StatisticsParameters&) = default;
};

// These functions return null or std::nullopt unless `gameType` is an ordinary level or a daily challenge.
struct StatisticsUtils {
  static IStatisticsDataProvider* GetDataProvider(base::GameType gameType);
  static IStatisticsProvider* GetProvider(base::GameType gameType);
  static std::optional<StatisticsData> GetData(const StatisticsParameters& parameters);
  static int CountDailyWins(base::GameMode mode, base::LevelDifficulty difficulty);
};

}  // namespace statistics
