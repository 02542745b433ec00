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

#include <optional>

#include "base/scope.h"
#include "core/services/project_context.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/window_status_bar.h"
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
  ui::WindowStatusBar& StatusBar() { return *_statusBar; }

 private:
  void InitWindowsManager();

  base::Ref<ui::WindowsManager> _windowsManager;
  std::optional<ui::WindowStatusBar> _statusBar;
  base::Scope _subscriptionsUntilUnload;
};

}  // namespace app
