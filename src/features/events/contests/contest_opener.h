// Opens a contest event's screen. If the packages aren't ready yet, shows the loading screen until they are.
// If they can't be loaded, shows an alert with the reason.
#pragma once

#include <optional>

#include "features/events/screens/events_ui.h"
#include "ui/loading/loading_wait.h"

namespace events {

class ContestEvent;

class ContestOpener {
 public:
  explicit ContestOpener(ContestEvent& event) : _event(event) {}

  // `openScreen` must return true if it has opened the event screen. TryOpen() returns true if the event
  // screen, the loading screen or an alert is shown.
  bool TryOpen(const std::string& placement, std::function<bool()> openScreen);
  void OnTerminated();

 private:
  enum class FailedDownloads { Keep, Restart };
  std::optional<EventsAlertPopupType> FindAlert(FailedDownloads failedDownloads) const;
  bool WaitForPackages(FailedDownloads failedDownloads);
  bool ShowAlert(EventsAlertPopupType alertType) const;

  ContestEvent& _event;
  std::string _placement;
  std::function<bool()> _openScreen;
  ui::LoadingWait _loading;
};

}  // namespace events
