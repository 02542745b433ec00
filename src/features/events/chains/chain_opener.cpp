#include "features/events/chains/chain_opener.h"

#include "content/network/network.h"
#include "features/events/chains/chain_event.h"
#include "features/events/screens/events_ui.h"
#include "features/events/screens/loading_time.h"

namespace events {

void ChainOpener::Open(std::string placement, std::function<bool()> openScreen) {
  if (_event.IsRetired()) return;
  _placement = std::move(placement);
  _openScreen = std::move(openScreen);
  if (_event.AreResourcesAndLevelsLoaded() && _event.HasBalance())
    Conclude(PackageCallbackReason::Success);
  else if (_event.AreResourcesAndLevelsLoaded() || _event.Rules().TriesWhenOffline || !IsOffline())
    Wait();
  else
    Conclude(PackageCallbackReason::NoInternet);
}

void ChainOpener::Wait() {
  EndWait();
  _isWaiting =
      _event.Framework().Ui().ShowLoadingScreen(_waiting.Guard([this] { EndWait(); }), _event.Meta());
  if (!_isWaiting) return;
  _download = _event.ResourcesLoaded.Subscribe([this, start = core::UtcNow()](PackageCallbackReason reason) {
    AfterLeastLoadingTime(start, _waiting.Guard([this, reason] { Conclude(reason); }));
    _download = {};
  });
  _event.DownloadResources();
}

void ChainOpener::EndWait() {
  _isWaiting = false;
  _download = {};
  _waiting.Clear();
}

void ChainOpener::Conclude(PackageCallbackReason reason) {
  const bool wasWaiting = _isWaiting;
  EndWait();
  const EventsUi& ui = _event.Framework().Ui();
  if (reason == PackageCallbackReason::Success && _openScreen()) {
    ui.CloseLoadingScreen();  // or it would be what the player comes back to
    return;
  }
  if (wasWaiting) ui.LeaveLoadingScreen();
  // Whatever else went wrong, that there is no connection is told first.
  if (reason != PackageCallbackReason::Success && _event.Rules().TriesWhenOffline && IsOffline())
    ShowAlert(EventsAlertPopupType::NoInternet);
  if (reason != PackageCallbackReason::BadFile) ShowAlert(AlertFor(reason));
}

void ChainOpener::ShowAlert(EventsAlertPopupType type) const {
  _event.Framework().Ui().ShowAlertPopup(
      _event.Meta(),
      {.Type = type, .Placement = _placement, .SortingOffset = _event.Module().Info().PopupsSortingOffset});
}

bool ChainOpener::IsOffline() const {
  return !_event.Framework().Game().Network.HasInternet();
}

void ChainOpener::OnRemoved() {
  if (!_isWaiting) return;
  EndWait();
  _event.Framework().Ui().LeaveLoadingScreen();
}

}  // namespace events
