// The analytics events of the tournaments module.
#pragma once

#include <string>
#include <string_view>

#include "base/enum_names.h"

namespace tournaments {

// The places in the interface that events can refer to. Three of them get special treatment when a
// screen is reported: tr_banner is skipped, tr_calibration adds the number of games left, and
// tr_onboarding is the only one with steps.
enum class PopupType {
  tr_event_reward,
  tr_event_next_time,
  tr_event_calibration,
  tr_screen_sum_tab,
  tr_screen_best_tab,
  tr_screen,
  tr_calibration,
  tr_onboarding,
  tr_banner,
  tr_game
};
// The parameter only selects the overload for this enum, and its value isn't read. Add new
// enumerators to the table too. The strings are sent in events, so changing one changes the
// reported data.
constexpr auto NamesOf(PopupType) {
  using enum PopupType;
  return base::EnumNames<PopupType>({{tr_event_reward, "tr_event_reward"},
                                     {tr_event_next_time, "tr_event_next_time"},
                                     {tr_event_calibration, "tr_event_calibration"},
                                     {tr_screen_sum_tab, "tr_screen_sum_tab"},
                                     {tr_screen_best_tab, "tr_screen_best_tab"},
                                     {tr_screen, "tr_screen"},
                                     {tr_calibration, "tr_calibration"},
                                     {tr_onboarding, "tr_onboarding"},
                                     {tr_banner, "tr_banner"},
                                     {tr_game, "tr_game"}});
}

// `continue` is a C++ keyword, hence the underscore in `continue_`. The table below reports it
// without the underscore.
enum class CloseAction { play, claim, collect, continue_, ok, back, close, info, done };
constexpr auto NamesOf(CloseAction) {
  using enum CloseAction;
  return base::EnumNames<CloseAction>({{play, "play"},
                                       {claim, "claim"},
                                       {collect, "collect"},
                                       {continue_, "continue"},
                                       {ok, "ok"},
                                       {back, "back"},
                                       {close, "close"},
                                       {info, "info"},
                                       {done, "done"}});
}

// Has only static methods, so no instance is needed. Texts are passed as views and must stay valid
// until the call returns.
struct TournamentsAnalytics {
  using Text = std::string_view;

  // Pass `gamesLeft` for tr_calibration; it has no effect for other types. Calls with tr_banner
  // send nothing.
  static void TournamentScreen(Text tournamentName, PopupType type, Text placement, int gamesLeft = -1);
  // Does nothing for popups other than the tutorial.
  static void TournamentScreenWithStep(Text tournamentName, PopupType type, Text placement, int step);
  static void TournamentScreenAction(Text tournamentName, PopupType type, CloseAction action);
  // Appends the step to the name of any popup type, so the caller must choose this variant only
  // for popups with steps.
  static void TournamentScreenActionWithStep(Text tournamentName, PopupType type, CloseAction action,
                                             int step);

  // `state` is "wait" if the tournament hasn't started when it is first reported, otherwise
  // "active".
  static void NewTournament(Text tournamentName, Text state);
  static void ShowBannerFirst(Text tournamentName);
  static void TournamentCalibrationFinish(Text tournamentName, int gamesCount, int scoreGroup, int timezone);
  // The player's places and medals on the leaderboards for the total score and the best level score. Values
  // are empty if there is no medal or place.
  struct Results {
    // Places are 1-based, unlike the ranks in LeaderboardData: rank 0 is reported as "1". If the
    // tournament has only one leaderboard, the second pair stays empty.
    std::string medalSum, positionSum;
    std::string medalBest, positionBest;
  };
  static void TournamentFinish(Text tournamentName, const Results& results);
  // `hasTournament` is sent as the number 1 or 0.
  static void Deeplink(Text url, bool hasTournament);

  static void DownLoadError(Text tournamentName, Text message);
  static void ContentError(Text tournamentName);
  static void OnError(Text source, Text reason);
};

}  // namespace tournaments
