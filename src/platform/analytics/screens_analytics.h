// Analytics events that report which screen is shown, and what the player chooses there.
#pragma once

#include "base/date_time.h"
#include "base/terms/game_terms.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

// Common actions. Others can be passed as strings.
enum class ScreenAction {
  new_game,
  continue_game,
  dc_banner,
  lo_banner,
  dc_tab,
  statistics_tab,
  options,
  awards,
  play,
  main_tab,
  me
};
constexpr auto NamesOf(ScreenAction) {
  using enum ScreenAction;
  return base::EnumNames<ScreenAction>({{new_game, "new_game"},
                                        {continue_game, "continue_game"},
                                        {dc_banner, "dc_banner"},
                                        {lo_banner, "lo_banner"},
                                        {dc_tab, "dc_tab"},
                                        {statistics_tab, "statistics_tab"},
                                        {options, "options"},
                                        {awards, "awards"},
                                        {play, "play"},
                                        {main_tab, "main_tab"},
                                        {me, "me"}});
}

struct ScreensAnalytics {
  static void SendScreen(std::string_view screen, std::string_view from, std::string_view reason = {});
  static void SendScreenAction(std::string_view screen, std::string_view action,
                               std::string_view reason = {});
  static void SendScreenAction(std::string_view screen, ScreenAction action, std::string_view reason = {}) {
    SendScreenAction(screen, base::NameOf(action), reason);
  }
  // Like SendScreen() and SendScreenAction(), but return the event instead of sending it, so that the caller
  // can add parameters.
  static VardimontAnalytics GetScreen(std::string_view screen, std::string_view from,
                                      std::string_view reason = {});
  static VardimontAnalytics GetScreenAction(std::string_view screen, std::string_view action,
                                            std::string_view reason = {});

  static void SendStartScreen();
  static void SendDailyScreen(base::DateTime date, bool restart, bool continueGame);
  static void SendUnlockShow(base::LevelDifficulty difficulty);
  static void SendUnlockAction(base::LevelDifficulty difficulty, std::string_view action);
};

// The value of "code_base" and "platform_version" in analytics events.
inline constexpr std::string_view CodeBase = "cpp";

}  // namespace platform
