#include "features/events/host/events_popups.h"

#include "core/scene/frames.h"
#include "features/events/public_api.h"

namespace events {

CommonEventsCoreMainScreenPopup::CommonEventsCoreMainScreenPopup(EventsPublicApi& api) : _api(api) {
  _scope.Listen(api.ShowPopupRequest, [this] { ShowPopupRequest.Invoke(); });
}

bool CommonEventsCoreMainScreenPopup::TryShow() {
  return _api.TryShowPopup(_scope.Guard([this] { PopupClosed.Invoke(*this); }));
}

bool EventsCoreWinScreenPopup::TryShow() {
  if (!_api.TryShowPopupOnWinScreen({})) return false;
  // Another event may have a popup for the same win. The request must come while this one is open.
  core::RunNextFrame(_scope.Guard([this] { ShowPopupRequest.Invoke(); }));
  return true;
}

}  // namespace events
