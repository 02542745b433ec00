/*
 * Opens the first screen of the menu scene and deals with a failed start. InitContainer tries the
 * previous screen, then the main menu, and combines the result with failures recorded by
 * StepRunner. If there was a failure, it shows a popup, or a native alert when even the popup
 * can't open.
 */
#include "app/scenes/menu_scene_context.h"

#include "app/step_runner.h"
#include "engine/engine.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "platform/ads/main_cross_promo_controller.h"
#include "ui/popups/vard_popup.h"
#include "ui/transitions/global_fade.h"
#include "ui/windows/windows_by_record.h"

namespace app {

using platform::MainCrossPromoController;

void MenuSceneContext::InitContainer() {
  BaseSceneContext::InitContainer();
  Services().BindExisting(Windows());
  const bool isWindowOpen = OpenFirstWindow();
  // The recorded failure is taken even if a window did open, so the player also hears of earlier
  // start steps that failed.
  const bool hasFailed = Get<StepRunner>().TakeUnreportedFailure() || !isWindowOpen;
  // With only the native alert on screen there is nothing to reveal, so the fade stays and no
  // promotion is shown.
  if (hasFailed && !ReportStartFailure()) return;
  ui::GlobalFade::Instance()->Hide();
  Get<MainCrossPromoController>().ShowCrossPromo(MainCrossPromoController::Placement::Menu);
}

// Opens the screen from which the player started the last level. If this fails, returns to the main menu.
bool MenuSceneContext::OpenFirstWindow() {
  // A failed attempt may leave windows half open, so they are unloaded before the next attempt
  // starts.
  const auto tryOpen = [this](auto openWindow) {
    const bool isOpen = engine::RunSafely(*this, "OpenFirstWindow", openWindow);
    if (!isOpen) engine::RunSafely(*this, "OpenFirstWindow", [this] { Windows().Unload(); });
    return isOpen;
  };
  const auto openPreviousScreen = [this] {
    const auto& lastLevel = Get<game::CrossSceneData>();
    Get<game::GameTypeController>().LoadMainScreen(Windows(), lastLevel.From, lastLevel.LevelMetaInfo);
  };
  const auto openMainMenu = [this] { ui::OpenFor(Windows(), game::MainMenuWindowSettings{}); };
  // The main menu is tried only if the previous screen failed. If both fail, the result is false.
  return tryOpen(openPreviousScreen) || tryOpen(openMainMenu);
}

bool MenuSceneContext::ReportStartFailure() {
  const bool isPopupOpen = engine::RunSafely(*this, "TellFailure", [this] { ShowStartFailurePopup(); });
  if (!isPopupOpen) ShowStartFailureAlert();
  return isPopupOpen;
}

void MenuSceneContext::ShowStartFailurePopup() {
  ui::VardPopupData alert{.TitleKey = "start_failed_title",
                          .TextKey = "start_failed_text",
                          .Picture = "popups/something_wrong",
                          .ScreenId = "start_failed",
                          .Button1Data = {"common_close", [this] { engine().Quit(); }}};
  // Continuing makes sense only if a window lies below the popup. Otherwise quitting is the only
  // button.
  if (Windows().GetTop()) {
    alert.BackButtonClick = [this] { Windows().Back(); };
    alert.Button2Data = {"start_failed_continue", alert.BackButtonClick};
  }
  const bool isPopup = true;
  Windows().Open<ui::VardPopupController>(std::move(alert), isPopup);
}

// The base class closes the windows first, and the game type controller is told afterwards.
void MenuSceneContext::OnUnload() {
  BaseSceneContext::OnUnload();
  Get<game::GameTypeController>().OnUnloadMainScreen();
}

}  // namespace app
