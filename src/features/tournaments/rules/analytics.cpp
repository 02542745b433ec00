#include "features/tournaments/rules/analytics.h"

#include "features/tournaments/wire/constants.h"
#include "platform/analytics/vardimont_analytics.h"

namespace tournaments {

namespace {

platform::VardimontAnalytics CreateEvent(const char* id, std::string_view name) {
  platform::VardimontAnalytics event{std::string(id)};
  event.AddParam("id", name).AddParam("module_ver", Constants::Version);
  return event;
}

std::string ScreenWithStep(PopupType type, int step) {
  return std::string(base::NameOf(type)) + std::to_string(step);
}

void SendScreenAction(std::string_view name, CloseAction action, std::string_view screen) {
  CreateEvent("tournaments_screen_action", name).AddParam("action", action).AddParam("screen", screen).Send();
}

}  // namespace

void TournamentsAnalytics::TournamentScreen(Text name, PopupType type, Text from, int number) {
  if (type == PopupType::tr_banner) return;
  CreateEvent("tournaments_screen", name)
      .AddParam("screen", type)
      .AddParam("placement", from)
      .AddOptionalParam("number", type == PopupType::tr_calibration, std::to_string(number))
      .Send();
}

void TournamentsAnalytics::TournamentScreenWithStep(Text name, PopupType type, Text from, int step) {
  if (type != PopupType::tr_onboarding) return;
  CreateEvent("tournaments_screen", name)
      .AddParam("screen", ScreenWithStep(type, step))
      .AddParam("placement", from)
      .Send();
}

void TournamentsAnalytics::TournamentScreenAction(Text name, PopupType type, CloseAction action) {
  SendScreenAction(name, action, base::NameOf(type));
}

void TournamentsAnalytics::TournamentScreenActionWithStep(Text name, PopupType type, CloseAction action,
                                                          int step) {
  SendScreenAction(name, action, ScreenWithStep(type, step));
}

void TournamentsAnalytics::NewTournament(Text name, Text state) {
  CreateEvent("tournaments_new", name).AddParam("state", state).Send();
}

void TournamentsAnalytics::ShowBannerFirst(Text name) {
  CreateEvent("tournaments_show_banner_first", name).Send();
}

void TournamentsAnalytics::TournamentCalibrationFinish(Text name, int gamesCount, int scoreGroup,
                                                       int timezone) {
  CreateEvent("tournaments_calibration_finish", name)
      .AddParam("loc", gamesCount)
      .AddParam("skill_group", scoreGroup)
      .AddParam("time_zone", timezone)
      .Send();
}

void TournamentsAnalytics::TournamentFinish(Text name, Text medalSum, Text positionSum, Text medalBest,
                                            Text positionBest) {
  CreateEvent("tournaments_finish", name)
      .AddParam("award_sum", medalSum)
      .AddParam("place_sum", positionSum)
      .AddParam("award_best", medalBest)
      .AddParam("place_best", positionBest)
      .Send();
}

void TournamentsAnalytics::Deeplink(Text url, bool hasTournament) {
  platform::VardimontAnalytics::Create("tournaments_deeplink")
      .AddParam("url", url)
      .AddParam("result", hasTournament ? 1 : 0)
      .Send();
}

void TournamentsAnalytics::DownLoadError(Text name, Text message) {
  CreateEvent("tournaments_download_error", name)
      .AddParam("content", "resources")
      .AddParam("message", message)
      .Send();
}

void TournamentsAnalytics::ContentError(Text name) {
  CreateEvent("tournaments_content_error", name).AddParam("content", "resources").Send();
}

void TournamentsAnalytics::OnError(Text source, Text reason) {
  platform::VardimontAnalytics::Create("game_handled_exception")
      .AddParam("source", source)
      .AddParam("reason", reason)
      .AddParam("version", Constants::Version)
      .Send();
}

}  // namespace tournaments
