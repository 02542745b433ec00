// The services of one scene, found by everybody while it lives. A layout has its scene's context last, so
// that everything else exists when it is made.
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
  // Where no window can be opened, the native side tells the player so; closing that ends the game.
  void GiveUp();
  core::ContextBase& Services() { return *_services; }
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }

 private:
  // What it holds lives as long as the scene's components, which may still speak of it in their last hooks.
  std::optional<core::ContextBase> _services;
};

// A scene with windows: the status bar, the back key, the advertisers and the history follow them.
class BaseSceneContext : public SceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // windowsManager

 protected:
  void InitContainer() override;
  // Another scene was asked for. The windows go now, while all that they need still exists.
  virtual void OnUnload();

  ui::WindowsManager& Windows() const { return *_windowsManager; }
  // `Default`: that of the theme.
  static void ShowStatusBar(ui::StatusBarStyle style);
  static void RestoreStatusbar();  // the style of the theme, shown or not

 private:
  void OnOpenWindow(ui::IWindowController& window);
  void OnClosedWindow(const ui::IWindowController& window);
  ui::StatusBarStyle StatusBarOf(const ui::IWindowController& window,
                                 std::string_view previousScreenId) const;

  base::Ref<ui::WindowsManager> _windowsManager;
  std::string _screenId;  // of the window on top
  std::map<std::string, ui::StatusBarRules::DarkGround>
      _darkGrounds;  // by screen id, of all that were opened
  base::Scope _untilUnload;
};

}  // namespace app
