// Events of the statistics, and of opening them from the win screen.
#pragma once

#include "base/terms/game_modes.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

// `gameType` is Default, or DailyChallenge for the tab of the daily challenge; others throw.
struct StatisticAnalytics {
  static void SendEnterStatisticsTab() { VardimontAnalytics::Create("tab_stats").Send(); }
  static void SendStatisticsChangeDifficulty(base::GameType gameType, base::LevelDifficulty difficulty,
                                             base::StatisticsPeriod period);
  static void SendStatisticsChangeTimePeriod(base::GameType gameType, base::LevelDifficulty difficulty,
                                             base::StatisticsPeriod period);
  static void SendStatisticsResetRequested(base::GameType gameType, base::LevelDifficulty difficulty);
  static void SendStatisticsResetConfirmed(base::GameType gameType, base::LevelDifficulty difficulty);
  static void SendStatisticsResetCancelled(base::GameType gameType, base::LevelDifficulty difficulty);

  // The statistics button of the win screen, which shows a trend.
  struct GameResultStatisticModel {
    base::GameType GameType = base::GameType::Default;
    base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
    std::string TrendAnalyticsId;
    core::Json TrendParameter;
  };
  static void SendGameResultStatistic(const GameResultStatisticModel& model);
};

}  // namespace platform
