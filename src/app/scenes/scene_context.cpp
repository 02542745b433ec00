#include "app/scenes/scene_context.h"

#include "base/terms/window_ids.h"
#include "game/flow/scene_helper.h"
#include "platform/ad_module_screen_provider.h"
#include "platform/vard_utils.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/back_button.h"
#include "ui/windows/window_history_manager.h"

namespace app {

using core::ProjectContext;

void SceneContext::OnCreate() {
  // Registered first, so that whoever waits for a service of this scene hears of it at once.
  core::GlobalContext& registry = ProjectContext::GetGlobalContext();
  registry.RegisterContext(_services.emplace(registry));
  InitContainer();
  _services->Initialize();
}

void SceneContext::OnDestroy() {
  _services->Unload();
  ProjectContext::GetGlobalContext().UnregisterContext(*_services);
}

void BaseSceneContext::Describe(engine::Fields& fields) {
  fields("windowsManager", _windowsManager);
}

void BaseSceneContext::InitContainer() {
  _windowsManager->Initialize(&Get<ui::ILocalizationListener>(), &Get<ui::WindowsManager::GlobalEvents>());
  _untilUnload.push_back(
      _windowsManager->OpenWindow.Subscribe([this](ui::IWindowController& window) { OnOpenWindow(window); }));
  ui::BackButtonListener::Instance(engine());
  Get<ui::WindowHistoryManager>().Init(*_windowsManager);
  _untilUnload.push_back(Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([this] { OnUnload(); }));
}

void BaseSceneContext::OnUnload() {
  _untilUnload.clear();
  _windowsManager->Unload();
}

void BaseSceneContext::OnOpenWindow(ui::IWindowController& window) {
  Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(window.ScreenId());
  if (!window.IsStatusBar()) return Get<platform::VardUtils>().HideStatusBar();
  const auto* chooses = dynamic_cast<const ui::IStatusBarChangeable*>(&window);
  ShowStatusBar(chooses ? chooses->GetStatusBarStyle() : window.StatusBar());
}

void BaseSceneContext::ShowStatusBar(ui::StatusBarStyle style) {
  auto& device = Get<platform::VardUtils>();
  device.ShowStatusBar();
  if (style == ui::StatusBarStyle::Default) style = Get<ui::GameThemeManager>().StatusBar();
  device.SetStatusBar(static_cast<platform::StatusBarStyle>(style));
}

}  // namespace app
