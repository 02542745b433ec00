// Opens the event screen and the final popup of a contest event, and closes them when the event is retired.
#pragma once

#include <optional>

#include "features/events/screens/events_ui.h"
#include "ui/loading/loading_wait.h"

namespace events {

class ContestEvent;

enum class FinishPopupLocation { StartScreen, WinScreen, EventScreen };

class ContestWindows {
 public:
  explicit ContestWindows(ContestEvent& event) : _event(event) {}

  // Calls `openScreen`, which must return true if it has opened the event screen. If the packages aren't
  // ready yet, first shows the loading screen until they are. If they can't be loaded, shows an alert with
  // the reason. Returns true if any of these windows is shown.
  bool TryOpenScreen(const std::string& placement, std::function<bool()> openScreen);
  void SetScreenOpen(bool isOpen) { _isScreenOpen = isOpen; }
  // Opening the popup marks the event's end as seen. Closing it in the menu hides the event's banner.
  bool ShowFinishPopup(FinishPopupLocation location, Action onClosed);
  void CloseLoadingScreen();
  void CloseScreenAndPopups();

 private:
  std::optional<EventsAlertPopupType> FindAlert() const;
  bool ShowAlert(EventsAlertPopupType alertType, const std::string& placement) const;

  ContestEvent& _event;
  bool _isScreenOpen = false;
  bool _isPopupOpenOutsideScreen = false;
  ui::LoadingWait _loading;
};

}  // namespace events
