// Opens an event's screen after a tap on its banner. If packages are missing, downloads them while a loading
// screen is shown. If that fails, usually shows an alert with the reason.
#pragma once

#include "features/events/screens/events_ui.h"
#include "ui/loading/loading_wait.h"

namespace events {

class ChainEvent;

// What to do after a tap on the banner if packages are missing and the device is offline.
enum class IfOffline { ShowAlert, TryToDownload };

class ChainOpener {
 public:
  explicit ChainOpener(ChainEvent& event) : _event(event) {}

  // `openScreen` must return true if it has opened the screen. If an alert is shown instead, it is sent to
  // analytics with `placement`.
  void Open(const std::string& placement, std::function<bool()> openScreen, IfOffline ifOffline);
  void OnRemoved();

 private:
  void ShowFailure(PackageCallbackReason reason, const std::string& placement, IfOffline ifOffline) const;
  void ShowAlert(EventsAlertPopupType type, const std::string& placement) const;

  ChainEvent& _event;
  ui::LoadingWait _loading;
};

}  // namespace events
