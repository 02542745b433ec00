#include "app/scenes/scene_context.h"

#include "base/terms/window_ids.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/back_button.h"
#include "ui/windows/window_history_manager.h"

namespace app {

using base::WindowsId;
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
  auto& allWindows = Get<ui::WindowsManager::GlobalEvents>();
  _windowsManager->Initialize(&Get<ui::ILocalizationListener>(), &allWindows);
  _untilUnload.push_back(
      _windowsManager->OpenWindow.Subscribe([this](ui::IWindowController& window) { OnOpenWindow(window); }));
  _untilUnload.push_back(allWindows.WindowClosed.Subscribe(
      [this](ui::IWindowController& window, ui::WindowsManager&) { OnClosedWindow(window); }));
  ui::BackButtonListener::Instance(engine());
  Get<ui::WindowHistoryManager>().Init(*_windowsManager);
  _untilUnload.push_back(Get<game::SceneHelper>().BeforeSceneUnloaded.Subscribe([this] { OnUnload(); }));
}

void BaseSceneContext::OnUnload() {
  _untilUnload.clear();
  _windowsManager->Unload();
}

void BaseSceneContext::OnOpenWindow(ui::IWindowController& window) {
  const std::string previous = std::exchange(_screenId, window.ScreenId());
  Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(_screenId);
  if (!window.IsStatusBar()) return Get<platform::VardUtils>().HideStatusBar();
  ShowStatusBar(StatusBarOf(window, previous));
}

void BaseSceneContext::OnClosedWindow(const ui::IWindowController& window) {
  if (const ui::IWindowController* top = _windowsManager->GetTop()) _screenId = top->ScreenId();
  if (dynamic_cast<const game::IEventFinishedPopup*>(&window)) RestoreStatusbar();
}

ui::StatusBarStyle BaseSceneContext::StatusBarOf(const ui::IWindowController& window,
                                                 std::string_view previousScreenId) const {
  const bool isOverDarkEvent = dynamic_cast<const game::IEventPopup*>(&window) &&
                               (_windowsManager->IsOpened(WindowsId::TeamRaceEventScreen) ||
                                _windowsManager->IsOpened(WindowsId::BookStoryEventScreen) ||
                                previousScreenId == WindowsId::PreparationEventScreen);
  if (isOverDarkEvent) return ui::StatusBarStyle::Light;
  const auto* chooses = dynamic_cast<const ui::IStatusBarChangeable*>(&window);
  return chooses ? chooses->GetStatusBarStyle() : window.StatusBar();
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
