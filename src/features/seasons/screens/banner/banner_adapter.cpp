/*
 * Connects the event banner to the menu's generic banner interface. Callbacks of the animation
 * tell the menu when the banner has appeared or gone, and the popup class passes requests of the
 * banner's popup provider on to the menu.
 */
#include "features/seasons/screens/banner/banner_adapter.h"

#include "menu/banners/banner_controller.h"

namespace seasons {

void LiveOpsBannerAdapter::OnInitialize(const menu::BannerContext&) {
  auto animation =
      std::make_unique<menu::BannerAnimationWithCallbacks>(_banner->GetRoot(), _banner->GetCanvasGroup());
  // Listen first: Initialize() takes ownership of the animation and leaves this pointer null.
  Listen(animation->BannerShown, [this] { OnBannerShown(); });
  Listen(animation->BannerHidden, [this] { SetShown(false); });
  _banner->Initialize(std::move(animation));
}

void LiveOpsBannerAdapter::OnBannerShown() {
  const LiveOpsController* controller = LiveOpsController::Instance();
  const auto event = controller ? controller->CurrentEvent() : nullptr;
  StartDate = event ? static_cast<std::uint32_t>(event->StartDate().ToUnix()) : 0;
  SetShown(true);
}

void LiveOpsBannerAdapter::Hide() {
  _banner->Hide();
  // An inactive banner skips its hide animation, so BannerHidden may not have been raised.
  if (Shown()) SetShown(false);
}

LiveOpsMainScreenPopup::LiveOpsMainScreenPopup(menu::BannerController* banners) {
  const auto* adapter = banners ? banners->GetBannerAdapter<LiveOpsBannerAdapter>() : nullptr;
  if (adapter) _provider = adapter->Banner().StartScreenPopupProvider();
  if (_provider) _scope.Listen(_provider->RequestToShowPopup, [this] { ShowPopupRequest.Invoke(); });
}

bool LiveOpsMainScreenPopup::TryShow() {
  return _provider && _provider->ShowPopup(_scope.WhileAlive([this] { PopupClosed.Invoke(*this); }));
}

}  // namespace seasons
