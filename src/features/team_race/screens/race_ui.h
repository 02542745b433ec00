// Opens the windows of one race: its screen, behind a fresh answer of the server, and its popups.
#pragma once

#include <span>

#include "base/scope.h"
#include "features/events/screens/events_ui.h"
#include "features/team_race/wire/race_messages.h"
#include "ui/views/loading_wait.h"

namespace team_race {

class TeamRaceEvent;

class TeamRaceUi {
 public:
  explicit TeamRaceUi(TeamRaceEvent& event) : _event(event) {}

  std::string_view DeclineReason() const;  // why its screen may not be tried; empty when it may
  // Offline it opens with the standings that are known.
  bool TryOpenEventScreen(const std::string& placement);
  void CloseEventScreen();
  void AskForResult();  // of a race whose time has run out
  void OnRetiring();

  bool OpenTutorial(int index = 0);
  bool OpenFinishPopupLose(events::CommonPopupSettings popup);
  bool OpenRewardPopup(events::CommonPopupSettings popup,
                       std::span<const TeamRaceResponseResultAwardDataModel> rewards, int startIndex = 0);
  bool OpenRewardPopupDebug(events::CommonPopupSettings popup, int startIndex = 0);  // with all its awards
  bool ShowAlert(events::EventsAlertPopupType type, const std::string& placement);

 private:
  struct Wait {
    float TimeOut = 0;
    std::string Placement;
    std::function<bool()> Open;            // with the answer
    events::EventsAlertPopupType Alert{};  // when none comes
    events::Action Leave;                  // for a player who goes back, or finds nothing to open
  };
  void WaitForServer(const Wait& wait);
  bool OpenScreen(const std::string& placement, bool showNoInternetAlert);
  bool IsOffline() const;
  std::string TextOf(std::string_view key) const;

  TeamRaceEvent& _event;
  ui::LoadingWait _loading;
  base::Scope _alive;
};

}  // namespace team_race
