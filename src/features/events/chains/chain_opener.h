// What a tap on a chain's banner does: opens its screen, after the loading screen if something must be
// fetched first, or says why it can't.
#pragma once

#include "features/events/terms.h"
#include "ui/views/loading_wait.h"

namespace events {

class ChainEvent;

class ChainOpener {
 public:
  explicit ChainOpener(ChainEvent& event) : _event(event) {}

  // `openScreen` answers whether it opened. The placement is that of the alerts.
  void Open(std::string placement, std::function<bool()> openScreen);
  void OnRemoved();

 private:
  void Wait();
  void SayWhy(PackageCallbackReason reason) const;  // that it doesn't open
  void ShowAlert(EventsAlertPopupType type) const;
  bool IsOffline() const;

  ChainEvent& _event;
  std::string _placement;
  std::function<bool()> _openScreen;
  ui::LoadingWait _loading;
};

}  // namespace events
