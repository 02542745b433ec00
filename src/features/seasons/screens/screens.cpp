#include "features/seasons/screens/screens.h"

#include "ui/packs/pack.h"
#include "ui/views/vard_popup.h"

namespace seasons {

namespace {
class BlankPresentation final : public ILiveOpsPresentation {
 public:
  void AddBannerLocalization(ui::LocalizationTextFiles) override {}
  void AddEventLocalization(ui::LocalizationTextFiles) override {}
  void RemoveLocalization() override {}
  std::string GetTranslation(std::string_view key) const override { return std::string(key); }
  void AddBannerSettings(const LiveOpsEvent&) override {}
  void AddEventSettings(const LiveOpsEvent&) override {}
  void UnloadCurrent() override {}
  bool IsBannerView(const ui::Pack& pack, std::string_view layout) const override { return pack.Has(layout); }
  void OpenEventScreen(ui::WindowsManager&, const EventScreenSettings&) override {}
  ui::VardPopupData GetAlertPopupData(LiveOpsAlertPopupType, ui::WindowsManager&) override { return {}; }
};
}  // namespace

void RegisterScreens(engine::Types&) {}

ILiveOpsPresentation& BindPresentation(core::Binding& project, LiveOpsController&) {
  return project.Bind<BlankPresentation>();
}

void AddToMenu(core::Binding&, LiveOpsController&) {}

}  // namespace seasons
