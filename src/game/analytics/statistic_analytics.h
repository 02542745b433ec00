// Analytics events of the statistics screen, and of the button that opens it from the win screen.
#pragma once

#include "base/terms/game_modes.h"
#include "platform/analytics/vardimont_analytics.h"

namespace game {

// Functions with a `gameType` only accept Default and DailyChallenge. For other types, they throw
// std::invalid_argument.
struct StatisticAnalytics {
  static void SendEnterStatisticsTab() { platform::VardimontAnalytics::Create("tab_stats").Send(); }
  static void SendStatisticsChangeDifficulty(base::GameType gameType, base::LevelDifficulty difficulty,
                                             base::StatisticsPeriod period);
  static void SendStatisticsChangeTimePeriod(base::GameType gameType, base::LevelDifficulty difficulty,
                                             base::StatisticsPeriod period);
  static void SendStatisticsResetRequested(base::GameType gameType, base::LevelDifficulty difficulty);
  static void SendStatisticsResetConfirmed(base::GameType gameType, base::LevelDifficulty difficulty);
  static void SendStatisticsResetCancelled(base::GameType gameType, base::LevelDifficulty difficulty);

  // Sent when the player opens the statistics from a win screen that shows a trend, such as "faster than
  // usual".
  struct GameResultStatisticModel {
    base::GameType GameType = base::GameType::Default;
    base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
    std::string TrendAnalyticsId;
    core::Json TrendParameter;
  };
  static void SendGameResultStatistic(const GameResultStatisticModel& model);
};

}  // namespace game
