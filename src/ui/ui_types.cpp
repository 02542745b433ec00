#include "ui/ui_types.h"

#include "ui/device/device_specific.h"
#include "ui/device/game_layouts.h"
#include "ui/device/placing.h"
#include "ui/device/raw_image_utils.h"
#include "ui/device/safe_area.h"
#include "ui/themes/palette_components.h"
#include "ui/themes/themed_components.h"
#include "ui/windows/back_button.h"
#include "ui/windows/canvas_scaler_util.h"
#include "ui/windows/lockable_windows_manager.h"

namespace ui {

void RegisterUiTypes(engine::Types& types) {
  // windows
  types.Add<WindowsManager>("WindowsManager");
  types.Add<LockableWindowsManager, WindowsManager>("LockableWindowsManager");
  types.Add<CanvasScalerUtil>("CanvasScalerUtil");
  types.Add<DefaultBackButtonListener>("DefaultBackButtonListener");
  types.Add<EmptyBackButtonListener>("EmptyBackButtonListener");

  // device
  types.Add<SafeAreaBorders, SafeAreaBase>("SafeAreaBorders");
  types.Add<SafeAreaContent, SafeAreaBase>("SafeAreaContent");
  types.Add<CenterRectTransform>("CenterRectTransform");
  types.Add<PercentOfParentHeight>("PercentOfParentHeight");
  types.Add<RawImageUtils>("RawImageUtils");
  types.Add<DeviceSpecificLayoutElementComponent>("DeviceSpecificLayoutElementComponent");
  types.Add<DeviceSpecificLayoutGroupComponent>("DeviceSpecificLayoutGroupComponent");
  types.Add<DeviceSpecificGridLayoutGroup>("DeviceSpecificGridLayoutGroup");
  types.Add<DeviceSpecificRectTransformComponent>("DeviceSpecificRectTransformComponent");
  types.Add<DeviceSpecificScaleComponent>("DeviceSpecificScaleComponent");
  types.Add<ResolutionDependedObject>("ResolutionDependedObject");
  types.Add<GameWindowLayoutTabletLandscape, engine::LinearLayout>("GameWindowLayoutTabletLandscape");
  types.Add<PercentOfParentLayoutElement>("PercentOfParentLayoutElement");
  types.Add<ScaleFitter>("ScaleFitter");
  types.Add<PixelPerfectParentFitter>("PixelPerfectParentFitter");

  // themes
  types.Add<GraphicThemeColor>("GraphicThemeColor");
  types.Add<ButtonThemeColor>("ButtonThemeColor");
  types.Add<ThemedColor>("ThemedColor");
  types.Add<ThemedColorList>("ThemedColorList");
  types.Add<ThemedSprite>("ThemedSprite");
  types.Add<ThemedSpriteList>("ThemedSpriteList");
  types.Add<ThemedStateList>("ThemedStateList");
  types.Add<ThemedButton>("ThemedButton");
}

}  // namespace ui
