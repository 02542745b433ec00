// Analytics for the team race, in addition to what all live events report.
#pragma once

#include "features/events/analytics.h"
#include "features/team_race/wire/race_messages.h"

namespace team_race {

class TeamRaceEvent;

struct ScreenType {
  static constexpr const char *tr_event_reward = "tr_event_reward",
                              *tr_event_next_time = "tr_event_next_time", *tr_screen_team = "tr_screen_team",
                              *tr_screen_myteam = "tr_screen_myteam", *tr_widget = "tr_widget",
                              *tr_widget_loading = "tr_widget_loading",
                              *tr_widget_no_connection = "tr_widget_no_connection", *tr_banner = "tr_banner",
                              *tr_tutorial = "tr_tutorial";
};
struct ScreenAction {
  static constexpr const char *play = "play", *back = "back", *retry = "retry", *info = "info",
                              *teams = "teams", *my_team = "my_team", *winscreen = "winscreen",
                              *tutorial = "tutorial", *banner = "banner";
};

namespace analytics {

events::Additions GetAdditionsDict(const TeamRaceEvent& event);
events::Additions GetTimezoneAdditional();
events::Additions GetFinishReportParameters(const TeamRaceResponseDataModel& response);

void OnCalibrationFinished(const TeamRaceEvent& event);
void OnScreenShow(const TeamRaceEvent& event, std::string_view screen, std::string_view placement);
void OnScreenAction(const TeamRaceEvent& event, std::string_view screen, std::string_view action);
void OnEventFinished(const TeamRaceEvent& event);

}  // namespace analytics

}  // namespace team_race
