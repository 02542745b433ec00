// Manages the team races: adds the scores of won levels, and provides their win screen widgets and reminders.
#pragma once

#include "features/events/contests/game_modes.h"
#include "features/team_race/race_analytics.h"
#include "features/team_race/race_event.h"

namespace team_race {

struct TeamRaceSettings {
  // Won levels in other modes are dropped before any race sees them, so they are neither saved nor
  // sent.
  events::GameModes CountedGameModes;
  // Checked separately from the counted modes, so a win can add to the score without showing a
  // widget, or the reverse.
  events::GameModes WinScreenWidgetModes;
};

class TeamRaceController final : public events::ContestModuleOf<TeamRaceEvent, TeamRaceEventMetaData> {
 public:
  explicit TeamRaceController(events::EventsController& framework, TeamRaceSettings settings = {});

  void AnyLevelCompleted(const events::AnyLevel& level) override;
  std::vector<events::WinScreenWidgetPair> GetWidgets(base::GameType wonGameType) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;
  events::Additions StateAdditions() const override { return analytics::GetTimezoneAdditional(); }

 private:
  std::shared_ptr<events::ContestEvent> CreateEventInstance(
      const events::MasterConfigEvent& config, events::ContestData::RecordPointer record) override;

  // Constant, so both filters stay the same for as long as the controller exists.
  const TeamRaceSettings _settings;
};

}  // namespace team_race
