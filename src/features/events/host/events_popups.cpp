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

// Another event may have a popup for the same win.
bool EventsCoreWinScreenPopup::TryShow() {
  const auto askAgain = _scope.Guard([this] { ShowPopupRequest.Invoke(); });
  return _api.TryShowPopupOnWinScreen([askAgain] { core::RunNextFrame(askAgain); });
}

}  // namespace events
