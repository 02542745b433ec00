#include "features/events/chains/chain_opener.h"

#include "features/events/chains/chain_event.h"
#include "features/events/content/package_store.h"
#include "features/events/screens/events_ui.h"

namespace events {

void ChainOpener::Open(const std::string& placement, std::function<bool()> openScreen, IfOffline ifOffline) {
  if (_event.IsRetired()) return;
  // The event has its own saved copy of the level configuration, so the player can continue even if a newer
  // levels package can't be downloaded.
  const bool hasSavedLevels = _event.HasBalance();
  const bool canOpenNow =
      _event.Packages().IsPackageDownloaded(EventPackageType::Resources) && hasSavedLevels;
  if (canOpenNow) {
    if (!openScreen()) ShowAlert(EventsAlertPopupType::SomethingWrong, placement);
    return;
  }
  const bool needsInternet = !_event.Packages().AreResourcesAndLevelsLoaded();
  if (needsInternet && ifOffline == IfOffline::ShowAlert && _event.Framework().IsOffline())
    return ShowFailure(PackageCallbackReason::NoInternet, placement, ifOffline);

  if (!_event.Framework().Ui().ShowLoadingScreen(_loading, _event.Meta())) return;
  _loading.Listen(_event.ResourcesLoaded, [=, this](PackageCallbackReason reason) {
    _loading.Succeed([=] { return reason == PackageCallbackReason::Success && openScreen(); },
                     [=, this] { ShowFailure(reason, placement, ifOffline); }, MinLoadingSeconds);
  });
  _event.DownloadResources();
}

void ChainOpener::ShowFailure(PackageCallbackReason reason, const std::string& placement,
                              IfOffline ifOffline) const {
  // Offline players only see the "no internet" alert, because no second alert opens while one is shown. The
  // second one is still reported to analytics.
  if (reason != PackageCallbackReason::Success && ifOffline == IfOffline::TryToDownload &&
      _event.Framework().IsOffline())
    ShowAlert(EventsAlertPopupType::NoInternet, placement);
  if (reason != PackageCallbackReason::BadFile) ShowAlert(ToAlertType(reason), placement);
}

void ChainOpener::ShowAlert(EventsAlertPopupType type, const std::string& placement) const {
  _event.Framework().Ui().ShowAlertPopup(
      _event.Meta(),
      {.Type = type, .Placement = placement, .SortingOffset = _event.Module().Info().PopupsSortingOffset});
}

void ChainOpener::OnRemoved() {
  _loading.Close([&ui = _event.Framework().Ui()] { ui.OpenStartScreen(); });
}

}  // namespace events
