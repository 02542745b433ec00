/*
 * Builds and sends the analytics events of the tournaments module. The methods share no state, and
 * each call sends at most one event. Most events start with CreateEvent, which adds the tournament
 * and the module version, while Deeplink and OnError have no tournament name and build their
 * events directly. Nothing here filters out repeated events, so callers must make sure that a
 * one-time event is sent once, as TournamentEvent does with its stored flags.
 */
#include "features/tournaments/rules/analytics.h"

#include "features/tournaments/wire/constants.h"
#include "platform/analytics/vardimont_analytics.h"

namespace tournaments {

namespace {

// The "id" parameter carries the tournament's name, not its uuid. AddParam changes `event` itself,
// so the result of the chain can be ignored.
platform::VardimontAnalytics CreateEvent(const char* id, std::string_view tournamentName) {
  platform::VardimontAnalytics event{std::string(id)};
  event.AddParam("id", tournamentName).AddParam("module_ver", Constants::Version);
  return event;
}

// There is no separator before the number: tr_onboarding with step 2 becomes "tr_onboarding2".
std::string ScreenWithStep(PopupType type, int step) {
  return std::string(base::NameOf(type)) + std::to_string(step);
}

void SendScreenAction(std::string_view tournamentName, CloseAction action, std::string_view screen) {
  CreateEvent("tournaments_screen_action", tournamentName)
      .AddParam("action", action)
      .AddParam("screen", screen)
      .Send();
}

}  // namespace

void TournamentsAnalytics::TournamentScreen(Text tournamentName, PopupType type, Text placement,
                                            int gamesLeft) {
  // Banners aren't reported as screens. The first display of a banner has its own event,
  // ShowBannerFirst.
  if (type == PopupType::tr_banner) return;
  // "number" is only meant for the calibration popup. For other types the condition is false, so
  // the default −1 of `gamesLeft` isn't reported.
  CreateEvent("tournaments_screen", tournamentName)
      .AddParam("screen", type)
      .AddParam("placement", placement)
      .AddOptionalParam("number", type == PopupType::tr_calibration, std::to_string(gamesLeft))
      .Send();
}

void TournamentsAnalytics::TournamentScreenWithStep(Text tournamentName, PopupType type, Text placement,
                                                    int step) {
  if (type != PopupType::tr_onboarding) return;
  CreateEvent("tournaments_screen", tournamentName)
      .AddParam("screen", ScreenWithStep(type, step))
      .AddParam("placement", placement)
      .Send();
}

void TournamentsAnalytics::TournamentScreenAction(Text tournamentName, PopupType type, CloseAction action) {
  SendScreenAction(tournamentName, action, base::NameOf(type));
}

void TournamentsAnalytics::TournamentScreenActionWithStep(Text tournamentName, PopupType type,
                                                          CloseAction action, int step) {
  // Unlike TournamentScreenWithStep, this accepts every popup type. The temporary string lives
  // until the call returns, so the view that SendScreenAction receives stays valid.
  SendScreenAction(tournamentName, action, ScreenWithStep(type, step));
}

void TournamentsAnalytics::NewTournament(Text tournamentName, Text state) {
  CreateEvent("tournaments_new", tournamentName).AddParam("state", state).Send();
}

void TournamentsAnalytics::ShowBannerFirst(Text tournamentName) {
  CreateEvent("tournaments_show_banner_first", tournamentName).Send();
}

void TournamentsAnalytics::TournamentCalibrationFinish(Text tournamentName, int gamesCount, int scoreGroup,
                                                       int timezone) {
  // The names in the event differ from those in the code: the number of calibration games is sent
  // as "loc", and the score group as "skill_group".
  CreateEvent("tournaments_calibration_finish", tournamentName)
      .AddParam("loc", gamesCount)
      .AddParam("skill_group", scoreGroup)
      .AddParam("time_zone", timezone)
      .Send();
}

void TournamentsAnalytics::TournamentFinish(Text tournamentName, const Results& results) {
  // Fields without a medal or place are passed on as empty strings, so the event has the same
  // parameters for every result.
  CreateEvent("tournaments_finish", tournamentName)
      .AddParam("award_sum", results.medalSum)
      .AddParam("place_sum", results.positionSum)
      .AddParam("award_best", results.medalBest)
      .AddParam("place_best", results.positionBest)
      .Send();
}

void TournamentsAnalytics::Deeplink(Text url, bool hasTournament) {
  platform::VardimontAnalytics::Create("tournaments_deeplink")
      .AddParam("url", url)
      .AddParam("result", hasTournament ? 1 : 0)
      .Send();
}

void TournamentsAnalytics::DownLoadError(Text tournamentName, Text message) {
  CreateEvent("tournaments_download_error", tournamentName)
      .AddParam("content", "resources")
      .AddParam("message", message)
      .Send();
}

void TournamentsAnalytics::ContentError(Text tournamentName) {
  CreateEvent("tournaments_content_error", tournamentName).AddParam("content", "resources").Send();
}

void TournamentsAnalytics::OnError(Text source, Text reason) {
  // The module version is called "version" here, but "module_ver" in the events made by
  // CreateEvent.
  platform::VardimontAnalytics::Create("game_handled_exception")
      .AddParam("source", source)
      .AddParam("reason", reason)
      .AddParam("version", Constants::Version)
      .Send();
}

}  // namespace tournaments
