#include "features/seasons/presentation.h"

#include "core/services/binding.h"
#include "features/seasons/rules/live_ops_event.h"
#include "features/seasons/screens/banner/banner_view.h"
#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/live_ops_localization.h"
#include "features/seasons/screens/theme_provider.h"
#include "game/window/window_features.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
class LiveOpsPresentation final : public ILiveOpsPresentation, public game::ILiveOpsLocalization {
 public:
  explicit LiveOpsPresentation(ui::ThemeManager& themes) { themes.RegisterThemeProvider(_theme); }

  void AddPack(const LiveOpsEvent& event, LiveOpsResourceType type) override;
  void RemovePacks() override {
    LiveOpsLocalization::RemoveBannerLocalizationIfExists();
    LiveOpsLocalization::RemoveEventLocalizationIfExists();
    _theme.UnloadCurrent();
  }
  std::string GetTranslation(std::string_view key) const override {
    return LiveOpsLocalization::GetTranslation(key);
  }
  std::string GetEventTitle(bool withFix) const override {
    return LiveOpsLocalization::GetEventTitle(withFix);
  }

  bool IsBannerView(const ui::Pack& pack, std::string_view layout) const override {
    return pack.HasLayout<LiveOpsBannerView>(layout);
  }
  void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) override {
    windows.Open<LiveOpsEventScreenBase>(settings);
  }

 private:
  LiveOpsThemeProvider _theme;
};

void LiveOpsPresentation::AddPack(const LiveOpsEvent& event, LiveOpsResourceType type) {
  const EventAssets& assets = event.Assets();
  if (type == LiveOpsResourceType::Banner) {
    LiveOpsLocalization::AddBannerLocalization(assets.BannerPack->Texts().value());
    _theme.AddBannerSettings(assets.BannerPack);
  } else if (type == LiveOpsResourceType::ResourcePack) {
    if (event.IsInternalBanner()) _theme.AddBannerSettings(assets.BannerPack);
    _theme.AddEventSettings(assets.ResourcePack);
  } else if (type == LiveOpsResourceType::Localization) {
    LiveOpsLocalization::AddEventLocalization(assets.LocalizationPack->Texts().value());
  }
}
}  // namespace

ILiveOpsPresentation& BindPresentation(core::Binding& project) {
  auto& presentation = project.Bind<LiveOpsPresentation>(project.Get<ui::ThemeManager>());
  project.services.BindExisting<game::ILiveOpsLocalization>(presentation);
  return presentation;
}

}  // namespace seasons
