// Opens a contest's screen when the player asks for it: at once, after a wait on the loading screen, or not
// at all, with an alert that says why.
#pragma once

#include "features/events/terms.h"
#include "ui/views/loading_wait.h"

namespace events {

class ContestEvent;

class CommonEventScreenOpener {
 public:
  explicit CommonEventScreenOpener(ContestEvent& event) : _event(event) {}

  // `openScreen` answers whether it opened; so does this, for the screen, the loading screen or the alert.
  bool TryOpen(const std::string& placement, std::function<bool()> openScreen);
  void OnTerminated();

 private:
  bool Wait(bool restartsDownloads);
  bool Alert(EventsAlertPopupType alert) const;

  ContestEvent& _event;
  std::string _placement;
  std::function<bool()> _openScreen;
  ui::LoadingWait _loading;
};

}  // namespace events
