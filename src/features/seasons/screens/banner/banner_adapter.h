// Adds seasonal events to the main menu: a banner, and the popup that announces the end of an event.
#pragma once

#include "features/seasons/screens/banner/live_ops_banner.h"
#include "menu/banners/banner_adapter.h"
#include "menu/popups/main_screen_popups.h"

namespace seasons {

// Lets the menu show and hide the event's banner, and reports changes back.
class LiveOpsBannerAdapter final : public menu::BannerAdapterBase {
 public:
  void Describe(engine::Fields& fields) override { fields("banner", _banner); }
  void Show() override { _banner->Show(); }
  void Hide() override;
  LiveOpsBanner& Banner() const { return *_banner; }

 private:
  void OnInitialize(const menu::BannerContext& context) override;
  void OnSubscribe() override { _banner->Subscribe(); }
  void OnUnsubscribe() override { _banner->Unsubscribe(); }
  void OnBannerShown();

  base::Ref<LiveOpsBanner> _banner;
};

class LiveOpsMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  explicit LiveOpsMainScreenPopup(menu::BannerController* banners);
  menu::PopupPriority Priority() const override { return menu::PopupPriority::LiveOps; }
  bool TryShow() override;

 private:
  std::shared_ptr<LiveOpsStartScreenPopupProvider> _provider;  // null if the menu has no banner for events
  base::Scope _scope;
};

}  // namespace seasons
