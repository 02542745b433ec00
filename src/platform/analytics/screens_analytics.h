// What the player sees and does there: every window says when it is shown and what was chosen in it.
#pragma once

#include "base/date_time.h"
#include "base/terms/game_terms.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

// Actions that several screens share; the others are words of their own.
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
  // For who has more to add.
  static VardimontAnalytics GetScreen(std::string_view screen, std::string_view from,
                                      std::string_view reason = {});
  static VardimontAnalytics GetScreenAction(std::string_view screen, std::string_view action,
                                            std::string_view reason = {});

  static void SendStartScreen();
  static void SendDailyScreen(base::DateTime date, bool restart, bool continueGame);
  static void SendUnlockShow(base::LevelDifficulty difficulty);
  static void SendUnlockAction(base::LevelDifficulty difficulty, std::string_view action);
};

// What the events call this program.
inline constexpr std::string_view CodeBase = "cpp";

}  // namespace platform
