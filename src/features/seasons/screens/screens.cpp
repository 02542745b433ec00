#include "features/seasons/screens/screens.h"

#include <array>
#include <stdexcept>

#include "core/services/project_context.h"
#include "features/seasons/screens/banner/banner_adapter.h"
#include "features/seasons/screens/live_ops_localization.h"
#include "features/seasons/screens/map/debug_maps_builder.h"
#include "features/seasons/screens/map/map_screen.h"
#include "features/seasons/screens/popups/finish_popup.h"
#include "features/seasons/screens/popups/reward_popup.h"
#include "features/seasons/screens/popups/tutorial_hand.h"
#include "features/seasons/screens/popups/tutorial_popup.h"
#include "features/seasons/screens/postcards/postcard_screen.h"
#include "features/seasons/screens/theme_provider.h"
#include "features/seasons/screens/widgets/detectable_component.h"
#include "features/seasons/screens/widgets/themed_gradients.h"
#include "game/window/window_features.h"
#include "menu/banners/menu_banners.h"
#include "platform/services/vard_zendesk.h"
#include "ui/popups/popup_utils.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
// Indexed by LiveOpsAlertPopupType.
constexpr std::array AlertsByType{ui::ServiceAlert::NoInternet, ui::ServiceAlert::NoDiskSpace,
                                  ui::ServiceAlert::SomethingWrong};

class LiveOpsPresentation final : public ILiveOpsPresentation, public game::ILiveOpsLocalization {
 public:
  explicit LiveOpsPresentation(ui::ThemeManager& themes) { themes.RegisterThemeProvider(_theme); }

  void AddBannerLocalization(ui::LocalizationTextFiles files) override {
    LiveOpsLocalization::AddBannerLocalization(std::move(files));
  }
  void AddEventLocalization(ui::LocalizationTextFiles files) override {
    LiveOpsLocalization::AddEventLocalization(std::move(files));
  }
  void RemoveLocalization() override {
    LiveOpsLocalization::RemoveBannerLocalizationIfExists();
    LiveOpsLocalization::RemoveEventLocalizationIfExists();
  }
  std::string GetTranslation(std::string_view key) const override {
    return LiveOpsLocalization::GetTranslation(key);
  }
  std::string GetEventTitle(bool withFix) const override {
    return LiveOpsLocalization::GetEventTitle(withFix);
  }

  void AddBannerSettings(const LiveOpsEvent& event) override {
    _theme.AddBannerSettings(event.Assets().BannerPack);
  }
  void AddEventSettings(const LiveOpsEvent& event) override {
    _theme.AddEventSettings(event.Assets().ResourcePack);
  }
  void UnloadCurrent() override { _theme.UnloadCurrent(); }

  bool IsBannerView(const ui::Pack& pack, std::string_view layout) const override {
    return pack.HasLayout<LiveOpsBannerView>(layout);
  }
  void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) override {
    windows.Open<LiveOpsEventScreenBase>(settings);
  }
  ui::VardPopupData GetAlertPopupData(LiveOpsAlertPopupType type, ui::WindowsManager& windows) override;

 private:
  LiveOpsThemeProvider _theme;
};

ui::VardPopupData LiveOpsPresentation::GetAlertPopupData(LiveOpsAlertPopupType type,
                                                         ui::WindowsManager& windows) {
  const auto index = static_cast<std::size_t>(type);
  if (index >= AlertsByType.size()) throw std::out_of_range("alertPopupType");
  const auto closePopup = [&windows] { windows.Back(); };
  return ui::PopupUtils::GetServiceAlert(AlertsByType[index], closePopup, [closePopup] {
    if (auto* support = core::ProjectContext::GetInstance<platform::VardZendesk>())
      support->ShowUserTickets();
    closePopup();
  });
}

void RegisterMapTypes(engine::Types& types) {
  types.Add<LiveOpsMapScreenVc, LiveOpsEventScreenBase>("LiveOpsMapScreenVc");
  types.Add<MapController>("MapController");
  types.Add<MapBackgroundController>("MapBackgroundController");
  types.Add<MapElementWithBackground>("MapElementWithBackground");
  types.Add<MapBottomObject>("MapBottomObject");
  types.Add<MapNode>("MapNode");
  types.Add<MapNodeBackgroundObject>("MapNodeBackgroundObject");
  types.Add<MapLevel>("MapLevel");
  types.Add<MapStageBridge>("MapStageBridge");
  types.Add<LockerController>("LockerController");
  types.Add<CloudsController>("CloudsController");
  types.Add<BadgeController>("BadgeController");
  types.Add<DebugMapsBuilder>("DebugMapsBuilder");
}

void RegisterPostcardTypes(engine::Types& types) {
  types.Add<PostcardScreenVc, LiveOpsEventScreenBase>("PostcardScreenVc");
  types.Add<LiveOpsPostcardScreenDynamicConfigurator>("LiveOpsPostcardScreenDynamicConfigurator");
  types.Add<LiveOpsPostcardGradient>("LiveOpsPostcardGradient");
  types.Add<PostcardsViewer>("PostcardsViewer");
  types.Add<PostcardStageView>("PostcardStageView");
  types.Add<PostcardStageCounter>("PostcardStageCounter");
  types.Add<PostcardLevelView>("PostcardLevelView");
  types.Add<PostcardPlayButton>("PostcardPlayButton");
  types.Add<LiveOpsPostcardAnimationMock>("LiveOpsPostcardAnimationMock");
}

void RegisterEventPopupTypes(engine::Types& types) {
  types.Add<LiveOpsEventTutorialPopUpVc>("LiveOpsEventTutorialPopUpVc");
  types.Add<LiveOpsTutorialPostcardStep1>("LiveOpsTutorialPostcardStep1");
  types.Add<EventRewardPopUpVc>("EventRewardPopUpVc");
  types.Add<LiveOpsSliderPageRewardCounted>("LiveOpsSliderPageRewardCounted");
  types.Add<LiveOpsSliderPageRewardMedal>("LiveOpsSliderPageRewardMedal");
  types.Add<LiveOpsSliderPageRewardPostcard>("LiveOpsSliderPageRewardPostcard");
  types.Add<EventFinishedPopUpVc>("EventFinishedPopUpVc");
  types.Add<LiveOpsFinishLayoutEventIcon>("LiveOpsFinishLayoutEventIcon");
  types.Add<LiveOpsFinishLayoutMedals>("LiveOpsFinishLayoutMedals");
}
}  // namespace

void RegisterScreens(engine::Types& types) {
  RegisterMapTypes(types);
  RegisterPostcardTypes(types);
  RegisterEventPopupTypes(types);
  types.Add<LiveOpsBannerAdapter>("LiveOpsBannerAdapter");
  types.Add<LiveOpsBanner>("LiveOpsBanner");
  types.Add<LiveOpsBannerView>("LiveOpsBannerView");
  types.Add<LiveOpsBannerGradient>("LiveOpsBannerGradient");
  types.Add<LiveOpsAwardView>("LiveOpsAwardView");
  types.Add<LiveOpsPaginator>("LiveOpsPaginator");
  types.Add<LiveOpsLevelPreviewController>("LiveOpsLevelPreviewController");
  types.Add<LiveOpsInPackPreviewController>("LiveOpsInPackPreviewController");
  types.Add<LiveOpsDetectableComponent>("LiveOpsDetectableComponent");
}

ILiveOpsPresentation& BindPresentation(core::Binding& project) {
  auto& presentation = project.Bind<LiveOpsPresentation>(project.Get<ui::ThemeManager>());
  project.services.BindExisting<game::ILiveOpsLocalization>(presentation);
  return presentation;
}

void AddToMenu(core::Binding& project) {
  menu::AddBanner(project.services, {"layouts/seasons/banner_place", menu::BannerPriority::LiveOps});
  project.Get<menu::MainScreenPopups>().Add([](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<LiveOpsMainScreenPopup>(menu.Banners);
  });
}

}  // namespace seasons
