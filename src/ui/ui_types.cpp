#include "ui/ui_types.h"

#include "ui/controls/beside_card.h"
#include "ui/controls/debug_hold.h"
#include "ui/controls/drag_listener.h"
#include "ui/controls/lazy_sprite_setter.h"
#include "ui/controls/logo_view.h"
#include "ui/controls/moving_object.h"
#include "ui/controls/multi_graphics_button.h"
#include "ui/controls/pagination.h"
#include "ui/controls/picture_holder.h"
#include "ui/controls/press_button.h"
#include "ui/controls/progress_bar_animation.h"
#include "ui/controls/radial_progress_bar.h"
#include "ui/controls/raised_edge.h"
#include "ui/controls/scroll_rect_ex.h"
#include "ui/controls/segmented_controls.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/controls/toast_controller.h"
#include "ui/controls/turning.h"
#include "ui/controls/typed_text.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/controls/vard_toggle.h"
#include "ui/controls/vard_toggle_reach.h"
#include "ui/controls/zoomable_pan.h"
#include "ui/device/device_specific.h"
#include "ui/device/game_window_layout.h"
#include "ui/device/parent_fitters.h"
#include "ui/device/placing.h"
#include "ui/device/safe_area.h"
#include "ui/effects/gradient_effects.h"
#include "ui/effects/late_appearance.h"
#include "ui/effects/light_rays.h"
#include "ui/effects/particle_effect.h"
#include "ui/effects/picture_sequence.h"
#include "ui/effects/raw_image_utils.h"
#include "ui/effects/shimmer.h"
#include "ui/lists/ranking_list.h"
#include "ui/loading/ad_warning_window.h"
#include "ui/loading/app_icon_views.h"
#include "ui/loading/loading_screens.h"
#include "ui/loading/progress_windows.h"
#include "ui/popups/action_sheet_view.h"
#include "ui/popups/client_action_sheet.h"
#include "ui/popups/pack_landscape.h"
#include "ui/popups/rewarded/rewarded_popup.h"
#include "ui/popups/vard_popup.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/text_types.h"
#include "ui/theme_selector/theme_selector_popup.h"
#include "ui/themes/palette_components.h"
#include "ui/themes/themed_components.h"
#include "ui/transitions/global_fade.h"
#include "ui/transitions/modal_window_transition.h"
#include "ui/transitions/popup_animations.h"
#include "ui/windows/back_button.h"
#include "ui/windows/canvas_scaler_util.h"
#include "ui/windows/lockable_windows_manager.h"

namespace ui {

namespace {
void RegisterWindowTypes(engine::Types& types) {
  types.Add<WindowsManager>("WindowsManager");
  types.Add<LockableWindowsManager, WindowsManager>("LockableWindowsManager");
  types.Add<CanvasScalerUtil>("CanvasScalerUtil");
  types.Add<BackButtonHandler>("BackButtonHandler");
  types.Add<DefaultBackButtonListener>("DefaultBackButtonListener");
  types.Add<EmptyBackButtonListener>("EmptyBackButtonListener");
}

void RegisterDeviceLayoutTypes(engine::Types& types) {
  types.Add<SafeAreaBorders, SafeAreaBase>("SafeAreaBorders");
  types.Add<SafeAreaContent, SafeAreaBase>("SafeAreaContent");
  types.Add<CenterRectTransform>("CenterRectTransform");
  types.Add<PercentOfParentHeight>("PercentOfParentHeight");
  types.Add<RawImageUtils>("RawImageUtils");
  types.Add<DeviceSpecificLayoutElementComponent>("DeviceSpecificLayoutElementComponent");
  types.Add<DeviceSpecificAxisComponent>("DeviceSpecificAxisComponent");
  types.Add<DeviceSpecificLayoutGroupComponent>("DeviceSpecificLayoutGroupComponent");
  types.Add<DeviceSpecificGridLayoutGroup>("DeviceSpecificGridLayoutGroup");
  types.Add<DeviceSpecificRectTransformComponent>("DeviceSpecificRectTransformComponent");
  types.Add<DeviceSpecificScaleComponent>("DeviceSpecificScaleComponent");
  types.Add<ResolutionDependedObject>("ResolutionDependedObject");
  types.Add<GameWindowLayoutTabletLandscape, engine::LinearLayout>("GameWindowLayoutTabletLandscape");
  types.Add<PercentOfParentLayoutElement>("PercentOfParentLayoutElement");
  types.Add<ScaleFitter>("ScaleFitter");
  types.Add<PixelPerfectParentFitter>("PixelPerfectParentFitter");
}

void RegisterThemeTypes(engine::Types& types) {
  types.Add<GraphicThemeColor>("GraphicThemeColor");
  types.Add<ButtonThemeColor>("ButtonThemeColor");
  types.Add<ThemePictures>("ThemePictures");
  types.Add<ThemedColor>("ThemedColor");
  types.Add<ThemedColorList>("ThemedColorList");
  types.Add<ThemedSprite>("ThemedSprite");
  types.Add<ThemedSpriteList>("ThemedSpriteList");
  types.Add<ThemedStateList>("ThemedStateList");
  types.Add<ThemedButton>("ThemedButton");
  types.Add<ToggleView, engine::Toggle>("ToggleView");
  types.Add<ThemeSelectorPopupController>("ThemeSelectorPopupController");
  types.Add<ThemeSelectorPopupView>("ThemeSelectorPopupView");
  types.Add<StyleBadgeController>("StyleBadgeController");
  types.Add<StyleTutorController>("StyleTutorController");
  types.Add<StyleFingerTutorController>("StyleFingerTutorController");
}

void RegisterControlTypes(engine::Types& types) {
  types.Add<VardButton, engine::Button>("VardButton");
  types.Add<VardButtonWithImage, VardButton>("VardButtonWithImage");
  types.Add<VardToggle>("VardToggle");
  types.Add<VardToggleReach>("VardToggleReach");
  types.Add<RaisedEdge>("RaisedEdge");
  types.Add<VardRoundedUiElement>("VardRoundedUiElement");
  types.Add<MultiGraphicsButton, engine::Graphic>("MultiGraphicsButton");
  types.Add<ColorProviderGraphic>("ColorProviderGraphic");
  types.Add<PressButton, engine::Control>("PressButton");
  types.Add<Pagination>("Pagination");
  types.Add<SegmentedControls>("SegmentedControls");
  types.Add<SegmentedControlsItem>("SegmentedControlsItem");
  types.Add<TabBarButton>("TabBarButton");
  types.Add<TabBarController>("TabBarController");
  types.Add<ToastController>("ToastController");
  types.Add<RoundedProgressBar>("RoundedProgressBar");
  types.Add<RadialProgressBar>("RadialProgressBar");
  types.Add<ProgressBarAnimation>("ProgressBarAnimation");
  types.Add<LoaderRotationAnimation>("LoaderRotationAnimation");
  types.Add<DynamicTimer>("DynamicTimer");
  types.Add<TypedText>("TypedText");
  types.Add<ScreenKeys>("ScreenKeys");
  types.Add<ZoomablePan>("ZoomablePan");
  types.Add<ScrollRectEx, engine::ScrollView>("ScrollRectEx");
  types.Add<RecyclingList>("RecyclingList");
  types.Add<RankingList>("RankingList");
  types.Add<Countdown>("Countdown");
  types.Add<DragListener>("DragListener");
  types.Add<BesideCard>("BesideCard");
  types.Add<LazySpriteSetter>("LazySpriteSetter");
  types.Add<PictureHolder>("PictureHolder");
  types.Add<MovingObject>("MovingObject");
  types.Add<DebugHold>("DebugHold");
}

void RegisterEffectTypes(engine::Types& types) {
  types.Add<VardGradientMeshEffect>("VardGradientMeshEffect");
  types.Add<VardRadialGradientMeshEffect>("VardRadialGradientMeshEffect");
  types.Add<LightRays, engine::Graphic>("LightRays");
  types.Add<Shimmer>("Shimmer");
  types.Add<LateAppearance>("LateAppearance");
  types.Add<ParticleEffect>("ParticleEffect");
  types.Add<PictureSequence>("PictureSequence");
}

void RegisterViewTypes(engine::Types& types) {
  types.Add<BaseWindowView, AbstractWindowView>("BaseWindowView");
  types.Add<BaseActionSheetView, BaseWindowView>("BaseActionSheetView");
  types.Add<PopupShowAnimation>("PopupShowAnimation");
  types.Add<PopupHideAnimation>("PopupHideAnimation");
  types.Add<TransitionWindowBehaviour>("TransitionWindowBehaviour");
  types.Add<ModalWindowBehaviour>("ModalWindowBehaviour");
  types.Add<VardPopupView, AbstractWindowView>("VardPopupView");
  types.Add<PackLandscape>("PackLandscape");
  types.Add<ClientActionSheetView, BaseWindowView>("ClientActionSheetView");
  types.Add<VardPopupAnimation>("VardPopupAnimation");
  types.Add<VardLoadingScreenView, AbstractWindowView>("VardLoadingScreenView");
  types.Add<LoadingScreen, AbstractWindowViewController>("LoadingScreen");
  types.Add<DataTransferWindow, AbstractWindowView>("DataTransferWindow");
  types.Add<UploadFileWindow, AbstractWindowView>("UploadFileWindow");
  types.Add<AppIcon>("AppIcon");
  types.Add<LoadingView, AbstractWindowView>("LoadingView");
  types.Add<SplashWindowView, BaseWindowView>("SplashWindowView");
  types.Add<AdWarningWindowView, BaseWindowView>("AdWarningWindowView");
  types.Add<GlobalFade>("GlobalFade");
  types.Add<LogoView>("LogoView");
}

void RegisterRewardedPopupTypes(engine::Types& types) {
  types.Add<RewardedPopupVc, AbstractWindowViewController>("RewardedPopupVc");
  types.Add<RewardedUiConfigurator>("RewardedUiConfigurator");
  types.Add<RewardedAdButton, RewardedAdButtonBase>("RewardedAdButton");
  types.Add<RewardedCancelButton>("RewardedCancelButton");
  types.Add<RewardedSpecialButtonSample, RewardedSpecialButtonBase>("RewardedSpecialButtonSample");
  types.Add<RewardedPopupContentNoAds, RewardedPopupContentBase>("RewardedPopupContentNoAds");
  types.Add<RewardedPopupContentSprite, RewardedPopupContentBase>("RewardedPopupContentSprite");
  types.Add<RewardedPopupContentText, RewardedPopupContentBase>("RewardedPopupContentText");
  types.Add<RewardedPopupDynamicMistakesDescription, RewardedPopupContentBase>(
      "RewardedPopupDynamicMistakesDescription");
}
}  // namespace

void RegisterUiTypes(engine::Types& types) {
  RegisterWindowTypes(types);
  RegisterDeviceLayoutTypes(types);
  RegisterThemeTypes(types);
  RegisterTextTypes(types);
  RegisterControlTypes(types);
  RegisterEffectTypes(types);
  RegisterViewTypes(types);
  RegisterRewardedPopupTypes(types);
}

}  // namespace ui
