#include "app/scenes/scene_context.h"

#include <utility>

#include "engine/engine.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/services/vard_utils.h"
#include "platform/simulated_device/native_sheet.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/back_button.h"
#include "ui/windows/window_history_manager.h"

namespace app {

using core::ProjectContext;

void SceneContext::OnCreate() {
  // Register the empty container first, so that waiting code is notified as soon as each service is added.
  core::GlobalContext& globalContext = ProjectContext::GetGlobalContext();
  globalContext.RegisterContext(_services.emplace(globalContext));
  InitContainer();
  _services->Initialize();
}

void SceneContext::OnDestroy() {
  _services->Unload();
  ProjectContext::GetGlobalContext().UnregisterContext(*_services);
}

void SceneContext::ShowStartFailureAlert() {
  auto& alert = platform::NativeSheet::Open(engine(), "layouts/native/start_failed");
  Listen(alert.Closed, [this] { engine().Quit(); });
}

void BaseSceneContext::Describe(engine::Fields& fields) {
  fields("windowsManager", _windowsManager);
}

void BaseSceneContext::InitContainer() {
  InitWindowsManager();
  ui::BackButtonListener::Instance(engine());  // creates the listener
  Get<ui::WindowHistoryManager>().Init(*_windowsManager);
  _subscriptionsUntilUnload.Listen(Get<game::SceneHelper>().BeforeSceneUnloaded, [this] { OnUnload(); });
}

void BaseSceneContext::InitWindowsManager() {
  auto& globalWindowEvents = Get<ui::WindowsManager::GlobalEvents>();
  _windowsManager->Initialize(&Get<ui::ILocalizationListener>(), &globalWindowEvents);
  _subscriptionsUntilUnload.Listen(_windowsManager->OpenWindow,
                                   [this](ui::IWindowController& window) { OnOpenWindow(window); });
  _subscriptionsUntilUnload.Listen(
      globalWindowEvents.WindowClosed,
      [this](ui::IWindowController& window, ui::WindowsManager&) { OnClosedWindow(window); });
}

void BaseSceneContext::OnUnload() {
  _subscriptionsUntilUnload.Clear();
  _windowsManager->Unload();
}

void BaseSceneContext::OnOpenWindow(ui::IWindowController& window) {
  const std::string previousScreenId = std::exchange(_screenId, window.ScreenId());
  Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(_screenId);
  _darkBackgrounds[_screenId] = window.GetStatusBarRules().darkBackground;
  if (!window.IsStatusBar()) return Get<platform::VardUtils>().HideStatusBar();
  ShowStatusBar(ChooseStatusBarStyle(window, previousScreenId));
}

void BaseSceneContext::OnClosedWindow(const ui::IWindowController& window) {
  if (const ui::IWindowController* top = _windowsManager->GetTop()) _screenId = top->ScreenId();
  if (window.GetStatusBarRules().restoresStyleOnClose) RestoreStatusbar();
}

bool BaseSceneContext::IsDarkBackgroundVisible(std::string_view previousScreenId) const {
  using enum ui::StatusBarRules::DarkBackground;
  for (const auto& [screenId, visibility] : _darkBackgrounds) {
    const bool isVisible = (visibility == ForNextWindow && screenId == previousScreenId) ||
                           (visibility == ForAllAbove && _windowsManager->IsOpened(screenId));
    if (isVisible) return true;
  }
  return false;
}

ui::StatusBarStyle BaseSceneContext::ChooseStatusBarStyle(const ui::IWindowController& window,
                                                          std::string_view previousScreenId) const {
  const bool needsLightStyle =
      window.GetStatusBarRules().isLightOverDarkBackground && IsDarkBackgroundVisible(previousScreenId);
  if (needsLightStyle) return ui::StatusBarStyle::Light;
  const auto* windowWithOwnStyle = dynamic_cast<const ui::IStatusBarChangeable*>(&window);
  return windowWithOwnStyle ? windowWithOwnStyle->GetStatusBarStyle() : window.StatusBar();
}

void BaseSceneContext::ShowStatusBar(ui::StatusBarStyle style) {
  auto& device = Get<platform::VardUtils>();
  device.ShowStatusBar();
  if (style == ui::StatusBarStyle::Default) return RestoreStatusbar();
  device.SetStatusBar(style);
}

void BaseSceneContext::RestoreStatusbar() {
  Get<platform::VardUtils>().SetStatusBar(Get<ui::GameThemeManager>().StatusBar());
}

}  // namespace app
