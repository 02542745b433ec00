#include "features/events/host/events_popups.h"

#include "core/scene/frames.h"
#include "features/events/public_api.h"

namespace events {

CommonEventsCoreMainScreenPopup::CommonEventsCoreMainScreenPopup(EventsPublicApi& api) : _api(api) {
  _scope.Listen(api.ShowPopupRequest, [this] { ShowPopupRequest.Invoke(); });
}

bool CommonEventsCoreMainScreenPopup::TryShow() {
  return _api.TryShowPopup(_scope.WhileAlive([this] { PopupClosed.Invoke(*this); }));
}

bool EventsCoreWinScreenPopup::TryShow() {
  if (!_api.TryShowPopupOnWinScreen({})) return false;
  // Another event may also have a popup for this win, so ask the win screen to check again. This works only
  // while the current popup is open.
  core::RunNextFrame(_scope.WhileAlive([this] { ShowPopupRequest.Invoke(); }));
  return true;
}

}  // namespace events
