/*
 * Reports a player's way through a tutorial, from opening it to skipping or finishing it. Each
 * event has the game mode and the source. Those after the opening also carry the elapsed time,
 * added by CreateTutorialEvent(), and all of these but the finish event add a step number. Nothing
 * is kept between calls, so the caller must track the time and the step.
 */
#include "game/analytics/tutorial_analytics.h"

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace game {

using platform::VardimontAnalytics;

namespace {
// Returns the event unsent so that the caller can still add the step; nothing goes out before
// Send().
VardimontAnalytics CreateTutorialEvent(const char* eventId, base::GameMode mode, float time,
                                       TutorialSource from) {
  return VardimontAnalytics::Create(eventId)
      .AddParam("type", TutorialAnalytics::GetGameMode(mode))
      .AddParam("time_1s", base::RoundToSeconds(time))
      .AddParam("from", from);
}
}  // namespace

std::string TutorialAnalytics::GetGameMode(base::GameMode mode) {
  // Lower-casing can't insert an underscore, so MathPuzzle needs its own label. Other modes use
  // their name, so Killer becomes "killer".
  return mode == base::GameMode::MathPuzzle ? "math_puzzle" : base::ToLower(base::NameOf(mode));
}

void TutorialAnalytics::SendTutorialOpen(TutorialSource from, base::GameMode mode) {
  VardimontAnalytics::Create("g_tutorial_display")
      .AddParam("type", GetGameMode(mode))
      .AddParam("from", from)
      .Send();
}

void TutorialAnalytics::SendTutorialStep(base::GameMode mode, float time, TutorialSource from, int step) {
  CreateTutorialEvent("g_tutorial_step", mode, time, from).AddParam("step", step).Send();
}
void TutorialAnalytics::SendTutorialBack(base::GameMode mode, float time, TutorialSource from, int step) {
  CreateTutorialEvent("g_tutorial_back", mode, time, from).AddParam("step", step).Send();
}
void TutorialAnalytics::SendTutorialSkip(base::GameMode mode, float time, TutorialSource from, int step) {
  CreateTutorialEvent("g_tutorial_skip", mode, time, from).AddParam("step", step).Send();
}
void TutorialAnalytics::SendTutorialFinish(base::GameMode mode, float time, TutorialSource from) {
  CreateTutorialEvent("g_tutorial_finish", mode, time, from).Send();
}

}  // namespace game
