#include "features/team_race/feature.h"

#include "features/team_race/race_controller.h"
#include "features/team_race/screens/race_banner.h"
#include "features/team_race/screens/race_screen.h"
#include "features/team_race/screens/race_widget.h"
#include "platform/services/feature_config.h"

namespace team_race {

void RegisterTypes(engine::Types& types) {
  types.Add<TeamRaceRocket>("TeamRaceRocket");
  types.Add<TeamRaceMedal>("TeamRaceMedal");
  types.Add<TeamRaceUiTimer>("TeamRaceUiTimer");
  types.Add<TeamRaceEventBanner>("TeamRaceEventBanner");
  types.Add<TeamRaceWinScreenWidget>("TeamRaceWinScreenWidget");
  types.Add<TeamRaceWinScreenWidgetItem>("TeamRaceWinScreenWidgetItem");
  types.Add<TeamRaceEventScreenController>("TeamRaceEventScreenController");
  types.Add<TeamRaceEventScreenField>("TeamRaceEventScreenField");
  types.Add<TeamRaceLane>("TeamRaceLane");
  types.Add<TeamRaceEventDottedLine>("TeamRaceEventDottedLine");
  types.Add<TeamRaceTabLeaderboard>("TeamRaceTabLeaderboard");
  types.Add<TeamRacePlayerEntryView>("TeamRacePlayerEntryView");
}

void Bind(core::Binding& project) {
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::TeamRace)) return;
  if (auto* events = project.GetInstance<events::EventsController>())
    events->Add(std::make_unique<TeamRaceController>(*events));
}

}  // namespace team_race
