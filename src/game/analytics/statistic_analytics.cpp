#include "game/analytics/statistic_analytics.h"

#include <stdexcept>

#include "base/text.h"
#include "platform/analytics/difficulty_label.h"

namespace game {

using platform::VardimontAnalytics;

namespace {
std::string GetDifficultySimple(base::GameType gameType, base::LevelDifficulty difficulty) {
  if (gameType == base::GameType::Default) return platform::GetDifficultyName(difficulty);
  if (gameType == base::GameType::DailyChallenge) return "dc";
  throw std::invalid_argument(base::Format("Game type {0} not supported!", base::NameOf(gameType)));
}

VardimontAnalytics CreateStatisticsEvent(const char* eventId, base::GameType gameType,
                                         base::LevelDifficulty difficulty) {
  return VardimontAnalytics::Create(eventId).AddParam("difficulty",
                                                      GetDifficultySimple(gameType, difficulty));
}
}  // namespace

void StatisticAnalytics::SendStatisticsChangeDifficulty(base::GameType gameType,
                                                        base::LevelDifficulty difficulty,
                                                        base::StatisticsPeriod period) {
  CreateStatisticsEvent("stats_dif_change", gameType, difficulty)
      .AddParam("time", base::ToAnalyticsString(period))
      .Send();
}

void StatisticAnalytics::SendStatisticsChangeTimePeriod(base::GameType gameType,
                                                        base::LevelDifficulty difficulty,
                                                        base::StatisticsPeriod period) {
  CreateStatisticsEvent("stats_time_change", gameType, difficulty)
      .AddParam("time", base::ToAnalyticsString(period))
      .Send();
}

void StatisticAnalytics::SendStatisticsResetRequested(base::GameType gameType,
                                                      base::LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset", gameType, difficulty).Send();
}

void StatisticAnalytics::SendStatisticsResetConfirmed(base::GameType gameType,
                                                      base::LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset_confirm", gameType, difficulty).Send();
}

void StatisticAnalytics::SendStatisticsResetCancelled(base::GameType gameType,
                                                      base::LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset_cancel", gameType, difficulty).Send();
}

void StatisticAnalytics::SendGameResultStatistic(const GameResultStatisticModel& model) {
  VardimontAnalytics::Create("gameResult_Stats")
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(model.GameType, model.Difficulty))
      .AddParam("trends", model.TrendAnalyticsId)
      .AddParam("trends_param", model.TrendParameter)
      .Send();
}

}  // namespace game
