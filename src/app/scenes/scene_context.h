// Creates the services of one scene, and removes them when the scene is destroyed. This component must come
// last in the scene's layout, after the components that it uses.
//
//   class MenuSceneContext final : public BaseSceneContext {
//     void InitContainer() override {
//       BaseSceneContext::InitContainer();
//       Services().BindExisting(Windows());
//     }
//   };
#pragma once

#include <map>
#include <optional>

#include "base/scope.h"
#include "core/services/project_context.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/windows_manager.h"

namespace app {

class SceneContext : public engine::Component {
 public:
  void OnCreate() final;
  void OnDestroy() override;

 protected:
  virtual void InitContainer() = 0;
  // Shows a native alert saying that the game can't start. The game ends when the player closes it.
  void ShowStartFailureAlert();
  core::ContextBase& Services() { return *_services; }
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }

 private:
  // Declared here so that the services are destroyed after the scene's components, whose destructors may
  // still use them.
  std::optional<core::ContextBase> _services;
};

// The base class for scenes with windows. Adapts the status bar to the open window, and reports each newly
// opened window to the advertising module.
class BaseSceneContext : public SceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // fields: windowsManager

 protected:
  void InitContainer() override;
  // Closes the windows just before the game switches to another scene, while everything that they need still
  // exists.
  virtual void OnUnload();

  ui::WindowsManager& Windows() const { return *_windowsManager; }
  // `Default` means the style of the current theme.
  static void ShowStatusBar(ui::StatusBarStyle style);
  // Uses the style of the current theme. A hidden status bar stays hidden.
  static void RestoreStatusbar();

 private:
  void InitWindowsManager();
  void OnOpenWindow(ui::IWindowController& window);
  void OnClosedWindow(const ui::IWindowController& window);
  // Returns true if the dark background of another window is visible behind a new window.
  bool IsDarkBackgroundVisible(std::string_view previousScreenId) const;
  ui::StatusBarStyle ChooseStatusBarStyle(const ui::IWindowController& window,
                                          std::string_view previousScreenId) const;

  base::Ref<ui::WindowsManager> _windowsManager;
  std::string _screenId;  // id of the top window
  std::map<std::string, ui::StatusBarRules::DarkBackground>
      _darkBackgrounds;  // by screen id, for all windows that were opened
  base::Scope _subscriptionsUntilUnload;
};

}  // namespace app
