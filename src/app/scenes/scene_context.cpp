/*
 * Ties a container of services and a set of windows to the life of a scene. OnCreate registers the
 * container, lets the derived class fill it and then initializes it; OnDestroy undoes this. Window
 * events drive the status bar and the advertising module until SceneHelper announces the change of
 * scene, which triggers OnUnload.
 */
#include "app/scenes/scene_context.h"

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

// The services are unloaded while their container is still registered.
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
  // The call is virtual, so the clean-up of the derived scene runs too.
  _subscriptionsUntilUnload.Listen(Get<game::SceneHelper>().BeforeSceneUnloaded, [this] { OnUnload(); });
}

void BaseSceneContext::InitWindowsManager() {
  auto& globalWindowEvents = Get<ui::WindowsManager::GlobalEvents>();
  _windowsManager->Initialize(&Get<ui::ILocalizationListener>(), &globalWindowEvents);
  // Must exist before the subscriptions below, whose handlers use it without a check.
  _statusBar.emplace(*_windowsManager, Get<platform::VardUtils>(), Get<ui::GameThemeManager>());
  _subscriptionsUntilUnload.Listen(_windowsManager->OpenWindow, [this](ui::IWindowController& window) {
    Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(window.ScreenId());
    _statusBar->OnWindowOpened(window);
  });
  // This event is shared by all windows managers, unlike OpenWindow above, which belongs to this
  // one.
  _subscriptionsUntilUnload.Listen(
      globalWindowEvents.WindowClosed,
      [this](ui::IWindowController& window, ui::WindowsManager&) { _statusBar->OnWindowClosed(window); });
}

void BaseSceneContext::OnUnload() {
  // Cleared first, so that closing the windows no longer reaches the status bar handlers.
  _subscriptionsUntilUnload.Clear();
  _windowsManager->Unload();
}

}  // namespace app
