#include "app/scenes/scene_context.h"

#include <algorithm>

#include "engine/engine.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/native/native_sheet.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/back_button.h"
#include "ui/windows/window_history_manager.h"

namespace app {

using core::ProjectContext;

void SceneContext::OnCreate() {
  // Register the container before it is filled, so that code that waits for one of these services is called
  // immediately.
  core::GlobalContext& registry = ProjectContext::GetGlobalContext();
  registry.RegisterContext(_services.emplace(registry));
  InitContainer();
  _services->Initialize();
}

void SceneContext::OnDestroy() {
  _services->Unload();
  ProjectContext::GetGlobalContext().UnregisterContext(*_services);
}

void SceneContext::GiveUp() {
  auto& alert = platform::NativeSheet::Open(engine(), "layouts/native/start_failed");
  Listen(alert.Gone, [this] { engine().Quit(); });
}

void BaseSceneContext::Describe(engine::Fields& fields) {
  fields("windowsManager", _windowsManager);
}

void BaseSceneContext::InitContainer() {
  auto& allWindows = Get<ui::WindowsManager::GlobalEvents>();
  _windowsManager->Initialize(&Get<ui::ILocalizationListener>(), &allWindows);
  _untilUnload.Listen(_windowsManager->OpenWindow,
                      [this](ui::IWindowController& window) { OnOpenWindow(window); });
  _untilUnload.Listen(allWindows.WindowClosed,
                      [this](ui::IWindowController& window, ui::WindowsManager&) { OnClosedWindow(window); });
  ui::BackButtonListener::Instance(engine());
  Get<ui::WindowHistoryManager>().Init(*_windowsManager);
  _untilUnload.Listen(Get<game::SceneHelper>().BeforeSceneUnloaded, [this] { OnUnload(); });
}

void BaseSceneContext::OnUnload() {
  _untilUnload.Clear();
  _windowsManager->Unload();
}

void BaseSceneContext::OnOpenWindow(ui::IWindowController& window) {
  const std::string previous = std::exchange(_screenId, window.ScreenId());
  Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(_screenId);
  _darkGrounds[_screenId] = window.GetStatusBarRules().darkBackground;
  if (!window.IsStatusBar()) return Get<platform::VardUtils>().HideStatusBar();
  ShowStatusBar(StatusBarOf(window, previous));
}

void BaseSceneContext::OnClosedWindow(const ui::IWindowController& window) {
  if (const ui::IWindowController* top = _windowsManager->GetTop()) _screenId = top->ScreenId();
  if (window.GetStatusBarRules().restoresStyleOnClose) RestoreStatusbar();
}

ui::StatusBarStyle BaseSceneContext::StatusBarOf(const ui::IWindowController& window,
                                                 std::string_view previousScreenId) const {
  const auto showsThrough = [&](const auto& screen) {
    using enum ui::StatusBarRules::DarkBackground;
    const auto& [id, ground] = screen;
    return ground == ForAllAbove ? _windowsManager->IsOpened(id)
                                 : ground == ForNextWindow && id == previousScreenId;
  };
  if (window.GetStatusBarRules().isLightOverDarkBackground && std::ranges::any_of(_darkGrounds, showsThrough))
    return ui::StatusBarStyle::Light;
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
