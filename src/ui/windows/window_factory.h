// Creates the windows of a window manager from their layouts, and owns them. There is at most one window of
// each type.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ui/windows/ui_scene_settings.h"
#include "ui/windows/window_type.h"

namespace ui {

class WindowFactory {
 public:
  explicit WindowFactory(WindowsManager& manager) : _manager(manager) {}

  // Sets where the layout templates of new windows come from. If several `settings` have a template for a
  // window, the first of them is used.
  void Initialize(std::vector<UiSceneSettingsBase*> settings, ILocalizationListener* localization);
  void AddSettings(UiSceneSettingsBase& settings);
  // Also unloads everything that was made from these settings. Calls `beforeUnload` for each window.
  void RemoveSettings(UiSceneSettingsBase& settings,
                      const std::function<void(IWindowController&)>& beforeUnload);
  void Unload();  // unloads all windows, but keeps the settings

  // Returns the window of this type, or null if there is no layout for it. Creates the window if necessary.
  IWindowController* GetController(const WindowType& type);
  void UnloadController(IWindowController& controller);
  AbstractWindowView* GetView(const engine::TypeInfo& type);                 // see WindowsManager
  const engine::Template* GetBlueprint(const engine::TypeInfo& type) const;  // see WindowsManager

 private:
  struct Window {
    const WindowType* type;
    std::shared_ptr<IWindowController> owned;  // null if the window is a component, which its node owns
    base::Ref<IWindowController> controller;
    UiSceneSettingsBase* source;  // the settings that contain its layout template
  };
  // A view and the template it was made from. If both orientations use the same template, they share one
  // view.
  struct ViewInstance {
    const engine::Template* blueprint;
    base::Ref<AbstractWindowView> view;
  };
  struct FoundBlueprint {
    const engine::Template* blueprint = nullptr;
    UiSceneSettingsBase* source = nullptr;
  };

  FoundBlueprint FindBlueprint(const engine::TypeInfo& type) const;
  IWindowController* CreateComponentWindow(const WindowType& type);
  IWindowController* CreateWindowWithView(const WindowType& type);
  void UnloadWindow(Window window);
  void UnloadRemainingViewsOf(const UiSceneSettingsBase& settings);

  WindowsManager& _manager;
  std::vector<UiSceneSettingsBase*> _settings;
  ILocalizationListener* _localization = nullptr;
  std::vector<Window> _windows;
  std::vector<ViewInstance> _views;
};

}  // namespace ui
