// Lets live events show popups in the menu and on the win screen.
#pragma once

#include "base/scope.h"
#include "menu/popups/main_screen_popups.h"
#include "menu/popups/win_screen_popups.h"

namespace events {

// A forward declaration is enough here, because this header only stores references to the API.
class EventsPublicApi;

class CommonEventsCoreMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  explicit CommonEventsCoreMainScreenPopup(EventsPublicApi& api);
  menu::PopupPriority Priority() const override { return menu::PopupPriority::EventsCore; }
  bool TryShow() override;

 private:
  EventsPublicApi& _api;
  // Holds the subscription to the API's ShowPopupRequest, and the close callback given to
  // TryShowPopup is wrapped by it, because both capture `this`.
  base::Scope _scope;
};

class EventsCoreWinScreenPopup final : public menu::WinScreenPopup {
 public:
  explicit EventsCoreWinScreenPopup(EventsPublicApi& api) : _api(api) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::EventsCoreWinScreen; }
  bool TryShow() override;

 private:
  EventsPublicApi& _api;
  // The request that is deferred to the next frame goes through this scope, because it captures
  // `this`.
  base::Scope _scope;
};

}  // namespace events
