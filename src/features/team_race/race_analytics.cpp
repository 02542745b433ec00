#include "features/team_race/race_analytics.h"

#include "features/team_race/race_event.h"
#include "features/team_race/rules/standings.h"

namespace team_race {

namespace {
int FindPlaceInTeam(const TeamRaceResponseDataModel& response) {
  constexpr int noPlace = -1;
  if (response.Teams.empty()) return noPlace;
  const int playerIndex = FindPlayerIndex(RankPlayers(response));
  return playerIndex < 0 ? noPlace : playerIndex + 1;
}
}  // namespace

events::Additions analytics::GetAdditionsDict(const TeamRaceEvent& event) {
  return {{"team_id", PlayerTeam(event.Response()).TeamId}};
}

events::Additions analytics::GetTimezoneAdditional() {
  return {{"time_zone", GetTimeZone()}};
}

events::Additions analytics::GetFinishReportParameters(const TeamRaceResponseDataModel& response) {
  std::string lastPlaceOfTeamAward, lastPlaceOfPersonalAward;
  for (const auto& award : response.ResultAwards) {
    const std::string lastPlace = std::to_string(award.MaxPlace);
    if (award.RewardType() == TeamRaceRewardType::Team) lastPlaceOfTeamAward = lastPlace;
    if (award.RewardType() == TeamRaceRewardType::Personal) lastPlaceOfPersonalAward = lastPlace;
  }

  // Despite their names, the first two parameters contain the last place that wins an award.
  return {{"award_sum", lastPlaceOfTeamAward},
          {"place_sum", lastPlaceOfPersonalAward},
          {"place_best", FindPlaceInTeam(response)},
          {"team_id", PlayerTeam(response).TeamId}};
}

void analytics::OnCalibrationFinished(const TeamRaceEvent& event) {
  const events::AnalyticsEventMeta meta = event.Meta();
  events::analytics::Send(
      "lo_calibration_finish",
      {{"id", meta.AnalyticsId}, {"lo_type", meta.EventTypeName}, {"time_zone", GetTimeZone()}},
      GetAdditionsDict(event));
}

void analytics::OnScreenShow(const TeamRaceEvent& event, std::string_view screen,
                             std::string_view placement) {
  events::analytics::Screen(event.Meta(), screen, placement, GetAdditionsDict(event));
}

void analytics::OnScreenAction(const TeamRaceEvent& event, std::string_view screen, std::string_view action) {
  events::analytics::ScreenAction(event.Meta(), screen, action, GetAdditionsDict(event));
}

void analytics::OnEventFinished(const TeamRaceEvent& event) {
  events::analytics::EventFinish(event.Meta(), events::EventFinishReason::time, 0,
                                 GetFinishReportParameters(event.Response()));
}

}  // namespace team_race
