/*
 * Builds the events for changing the statistics filters, for the stages of a reset and for opening
 * the statistics from a result. The filter and reset events start in CreateStatisticsEvent(), so
 * an unsupported game type throws before anything is sent. The result event takes its label from
 * GetDifficultyWithPrefix() instead and doesn't pass through that check.
 */
#include "game/analytics/statistic_analytics.h"

#include <stdexcept>

#include "base/text.h"
#include "platform/analytics/difficulty_label.h"

namespace game {

using base::GameType;
using base::LevelDifficulty;
using platform::VardimontAnalytics;

namespace {
// Daily challenges share one label whatever their difficulty: DailyChallenge with Easy gives "dc",
// while Default with Easy gives the name of that difficulty.
std::string GetDifficultySimple(GameType gameType, LevelDifficulty difficulty) {
  if (gameType == GameType::Default) return platform::GetDifficultyName(difficulty);
  if (gameType == GameType::DailyChallenge) return "dc";
  throw std::invalid_argument(base::Format("Game type {0} not supported!", base::NameOf(gameType)));
}

VardimontAnalytics CreateStatisticsEvent(const char* eventId, GameType gameType, LevelDifficulty difficulty) {
  return VardimontAnalytics::Create(eventId).AddParam("difficulty",
                                                      GetDifficultySimple(gameType, difficulty));
}
}  // namespace

// Both filter events carry the difficulty and the period; only the event id tells which of the two
// was changed.
void StatisticAnalytics::SendStatisticsChangeDifficulty(GameType gameType, LevelDifficulty difficulty,
                                                        base::StatisticsPeriod period) {
  CreateStatisticsEvent("stats_dif_change", gameType, difficulty)
      .AddParam("time", base::ToAnalyticsString(period))
      .Send();
}

void StatisticAnalytics::SendStatisticsChangeTimePeriod(GameType gameType, LevelDifficulty difficulty,
                                                        base::StatisticsPeriod period) {
  CreateStatisticsEvent("stats_time_change", gameType, difficulty)
      .AddParam("time", base::ToAnalyticsString(period))
      .Send();
}

// A reset is reported in two stages, this request and then its confirmation or cancellation. The
// events have the same parameter, so only their ids tell them apart.
void StatisticAnalytics::SendStatisticsResetRequested(GameType gameType, LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset", gameType, difficulty).Send();
}

void StatisticAnalytics::SendStatisticsResetConfirmed(GameType gameType, LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset_confirm", gameType, difficulty).Send();
}

void StatisticAnalytics::SendStatisticsResetCancelled(GameType gameType, LevelDifficulty difficulty) {
  CreateStatisticsEvent("stats_screen_reset_cancel", gameType, difficulty).Send();
}

// The trend parameter is already Json here, so it needs no conversion like the one in
// LevelReports::SendFinishAnyGame().
void StatisticAnalytics::SendGameResultStatistic(const GameResultStatisticModel& model) {
  VardimontAnalytics::Create("gameResult_Stats")
      .AddParam("difficulty", platform::GetDifficultyWithPrefix(model.GameType, model.Difficulty))
      .AddParam("trends", model.TrendAnalyticsId)
      .AddParam("trends_param", model.TrendParameter)
      .Send();
}

}  // namespace game
