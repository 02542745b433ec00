#include "features/daily/screens/banner/dc_banner_adapter.h"

#include "base/terms/window_ids.h"
#include "engine/scene/fields.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/windows/windows_manager.h"

namespace daily {

void DcBannerAdapter::Describe(engine::Fields& fields) {
  fields("banner", _banner);
}

void DcBannerAdapter::OnInitialize(const menu::BannerContext& context) {
  _windows = context.Windows;
  _banner->OnInitialize();
  Listen(_banner->OnBannerClick, [](bool opensCalendar) {
    platform::ScreensAnalytics::SendScreenAction(base::WindowsId::MainMenuWindow,
                                                 platform::ScreenAction::dc_banner);
    if (opensCalendar)
      platform::ScreensAnalytics::SendScreen(ScreenIds::Calendar, base::WindowsId::MainMenuWindow);
  });
}

void DcBannerAdapter::Show() {
  BannerAdapterBase::Show();
  _banner->Show();
}

void DcBannerAdapter::Hide() {
  _banner->Hide();
  BannerAdapterBase::Hide();
}

}  // namespace daily
