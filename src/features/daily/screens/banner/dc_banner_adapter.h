// Adds the daily challenge's banner to the menu, before all other banners.
#pragma once

#include "features/daily/screens/banner/banner_controller.h"
#include "menu/banners/banner_adapter.h"

namespace daily {

class DcBannerAdapter final : public menu::BannerAdapterBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: banner
  void Show() override;
  void Hide() override;

 private:
  void OnInitialize(const menu::BannerContext& context) override;
  void OnSubscribe() override { _banner->Subscribe({}, *_windows); }
  void OnUnsubscribe() override { _banner->Unsubscribe(); }

  base::Ref<DailyChallengeBannerController> _banner;
  base::Ref<ui::WindowsManager> _windows;
};

}  // namespace daily
