#include "features/seasons/screens/screens.h"

#include "features/seasons/screens/banner/banner_adapter.h"
#include "features/seasons/screens/map/debug_maps_builder.h"
#include "features/seasons/screens/map/map_screen.h"
#include "features/seasons/screens/popups/finish_pictures.h"
#include "features/seasons/screens/popups/finish_popup.h"
#include "features/seasons/screens/popups/reward_popup.h"
#include "features/seasons/screens/popups/tutorial_hand.h"
#include "features/seasons/screens/popups/tutorial_popup.h"
#include "features/seasons/screens/postcards/postcard_screen.h"
#include "features/seasons/screens/widgets/detectable_component.h"
#include "features/seasons/screens/widgets/themed_gradients.h"
#include "menu/banners/menu_banners.h"
#include "ui/popups/popup_utils.h"

namespace seasons {

namespace {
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

void AddToMenu(core::Binding& project) {
  menu::AddBanner(project.services, {"layouts/seasons/banner_place", menu::BannerPriority::LiveOps});
  project.Get<menu::MainScreenPopups>().Add([](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<LiveOpsMainScreenPopup>(menu.Banners);
  });
}

}  // namespace seasons
