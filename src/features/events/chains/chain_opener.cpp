#include "features/events/chains/chain_opener.h"

#include "features/events/chains/chain_event.h"
#include "features/events/content/package_store.h"
#include "features/events/screens/events_ui.h"

namespace events {

void ChainOpener::Open(std::string placement, std::function<bool()> openScreen, IfOffline ifOffline) {
  if (_event.IsRetired()) return;
  _placement = std::move(placement);
  _openScreen = std::move(openScreen);
  _ifOffline = ifOffline;
  // The event has its own saved copy of the level configuration, so the player can continue even if a newer
  // levels package can't be downloaded.
  const bool hasSavedLevels = _event.HasBalance();
  const bool canOpenNow =
      _event.Packages().IsPackageDownloaded(EventPackageType::Resources) && hasSavedLevels;
  if (canOpenNow) {
    if (!_openScreen()) ShowAlert(EventsAlertPopupType::SomethingWrong);
    return;
  }
  const bool needsInternet = !_event.Packages().AreResourcesAndLevelsLoaded();
  if (needsInternet && ifOffline == IfOffline::ShowAlert && _event.Framework().IsOffline())
    return ShowFailure(PackageCallbackReason::NoInternet);
  DownloadThenOpen();
}

void ChainOpener::DownloadThenOpen() {
  if (!_event.Framework().Ui().ShowLoadingScreen(_loading, _event.Meta())) return;
  _loading.Listen(_event.Packages().ResourcesLoaded, [this](PackageCallbackReason reason) {
    _loading.Succeed([this, reason] { return reason == PackageCallbackReason::Success && _openScreen(); },
                     [this, reason] { ShowFailure(reason); }, MinLoadingSeconds);
  });
  _event.Packages().DownloadResources();
}

void ChainOpener::ShowFailure(PackageCallbackReason reason) const {
  // Offline players only see the "no internet" alert, because no second alert opens while one is shown. The
  // second one is still reported to analytics.
  if (reason != PackageCallbackReason::Success && _ifOffline == IfOffline::TryToDownload &&
      _event.Framework().IsOffline())
    ShowAlert(EventsAlertPopupType::NoInternet);
  if (reason != PackageCallbackReason::BadFile) ShowAlert(ToAlertType(reason));
}

void ChainOpener::ShowAlert(EventsAlertPopupType type) const {
  _event.Framework().Ui().ShowAlertPopup(
      _event.Meta(),
      {.Type = type, .Placement = _placement, .SortingOffset = _event.Module().Info().PopupsSortingOffset});
}

void ChainOpener::OnRemoved() {
  _loading.Close([&ui = _event.Framework().Ui()] { ui.OpenStartScreen(); });
}

}  // namespace events
