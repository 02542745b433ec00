/*
 * Builds the events for screens and for the player's choices on them, and sends them through
 * VardimontAnalytics. The general screen events are put together in one place, and the sending
 * functions only add the final Send(), so both ways yield the same parameters. The other events
 * are built and sent in one go. Nothing is kept between calls.
 */
#include "platform/analytics/screens_analytics.h"

#include "base/runtime.h"
#include "platform/analytics/difficulty_label.h"

namespace platform {

namespace {
std::string_view CurrentOrPast(bool isCurrent) {
  return isCurrent ? "current" : "past";
}
}  // namespace

// The caller has to call Send() on the result. An empty reason is left out of the event instead of
// being sent as an empty text.
VardimontAnalytics ScreensAnalytics::GetScreen(std::string_view screen, std::string_view from,
                                               std::string_view reason) {
  return VardimontAnalytics::Create("g_screen")
      .AddParam("screen", screen)
      .AddParam("from", from)
      .AddOptionalParam("reason", !reason.empty(), reason);
}

VardimontAnalytics ScreensAnalytics::GetScreenAction(std::string_view screen, std::string_view action,
                                                     std::string_view reason) {
  return VardimontAnalytics::Create("g_screen_action")
      .AddParam("screen", screen)
      .AddParam("action", action)
      .AddOptionalParam("reason", !reason.empty(), reason);
}

void ScreensAnalytics::SendScreen(std::string_view screen, std::string_view from, std::string_view reason) {
  GetScreen(screen, from, reason).Send();
}

void ScreensAnalytics::SendScreenAction(std::string_view screen, std::string_view action,
                                        std::string_view reason) {
  GetScreenAction(screen, action, reason).Send();
}

void ScreensAnalytics::SendStartScreen() {
  VardimontAnalytics::Create("g_start_screen").AddParam("platform_version", CodeBase).Send();
}

void ScreensAnalytics::SendDailyScreen(base::DateTime date, bool restart, bool continueGame) {
  // The time is read once, so that the day and the month are judged against the same moment. It is
  // UTC, so `date` is compared with the UTC calendar day.
  const base::DateTime now = base::Runtime::Current().clock->UtcNow();
  // Without the year, March of last year would count as the current month.
  const bool isThisMonth = date.Year() == now.Year() && date.Month() == now.Month();
  // The day also needs the month to match, since day numbers repeat. On 20 March, a challenge of 5
  // March gives day "past" and month "current", and one of 20 February gives "past" for both.
  VardimontAnalytics::Create("daily_screen_play")
      .AddParam("day", CurrentOrPast(isThisMonth && date.Day() == now.Day()))
      .AddParam("month", CurrentOrPast(isThisMonth))
      .AddParam("restart", restart)
      .AddParam("continue", continueGame)
      .Send();
}

void ScreensAnalytics::SendUnlockShow(base::LevelDifficulty difficulty) {
  VardimontAnalytics::Create("g_unlock_show").AddParam("difficulty", GetDifficultyName(difficulty)).Send();
}

void ScreensAnalytics::SendUnlockAction(base::LevelDifficulty difficulty, std::string_view action) {
  VardimontAnalytics::Create("g_unlock_action")
      .AddParam("difficulty", GetDifficultyName(difficulty))
      .AddParam("action", action)
      .Send();
}

}  // namespace platform
