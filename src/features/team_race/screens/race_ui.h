// Opens the windows of one team race. Requests the current standings from the server before the event screen
// opens.
#pragma once

#include <span>

#include "base/scope.h"
#include "features/events/screens/events_ui.h"
#include "features/team_race/wire/race_messages.h"
#include "ui/loading/loading_wait.h"

namespace team_race {

class TeamRaceEvent;

class TeamRaceUi {
 public:
  explicit TeamRaceUi(TeamRaceEvent& event) : _event(event) {}

  // Returns why the event screen can't be opened, or an empty string if nothing was found. Missing packs are
  // checked by TryOpenEventScreen().
  std::string_view FindOpeningError() const;
  // If the device is offline, the screen opens with the last known standings.
  bool TryOpenEventScreen(const std::string& placement);
  void CloseEventScreen();
  void RequestResult();  // requests the result after the race is over
  void OnRetiring();

  bool OpenTutorial(int startIndex = 0);
  bool OpenFinishPopupLose(events::CommonPopupSettings popup);
  bool OpenRewardPopup(events::CommonPopupSettings popup,
                       std::span<const TeamRaceResponseResultAwardDataModel> awards, int startIndex = 0);
  // For developers. Shows all awards of the race, no matter who wins them.
  bool OpenRewardPopupDebug(events::CommonPopupSettings popup, int startIndex = 0);
  bool ShowAlert(events::EventsAlertPopupType type, const std::string& placement);

 private:
  struct DataRequest {
    float TimeOut = 0;
    std::string Placement;
    std::function<bool()> OnResponse;             // called when the response has arrived
    events::EventsAlertPopupType FailureAlert{};  // shown if the request fails
    events::Action OnLeave;  // called if the player goes back, or if no window was opened
  };
  void RequestDataWithLoadingScreen(const DataRequest& request);
  enum class Connection { Online, Offline };
  bool OpenScreen(const std::string& placement, Connection connection);
  std::vector<events::CommonPage> CreateRewardPages(
      std::span<const TeamRaceResponseResultAwardDataModel> awards) const;
  std::string GetText(std::string_view key) const;

  TeamRaceEvent& _event;
  ui::LoadingWait _loading;
  base::Scope _callbackScope;
};

}  // namespace team_race
