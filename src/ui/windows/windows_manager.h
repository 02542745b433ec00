// Owns all windows of its canvas: makes them from templates when they are first opened, stacks them, turns
// them with the screen and tells who came and went.
//
//   manager.Open<OptionsWindowController>();                    // over the present window
//   manager.Open<AlertPopup, AlertData>({...}, /*isPopup*/ true);  // the present one stays visible
//   manager.Back();
#pragma once

#include <memory>
#include <type_traits>
#include <vector>

#include "engine/scene/component.h"
#include "ui/windows/navigation_stack.h"
#include "ui/windows/ui_scene_settings.h"
#include "ui/windows/window_controller.h"

namespace ui {

class CanvasScalerUtil;

class IDeviceTypeProvider {
 public:
  virtual ~IDeviceTypeProvider() = default;
  virtual bool IsTablet() const = 0;
};

class WindowsManager : public engine::Component, public IControllersFactory, public IDeviceTypeProvider {
 public:
  // What a window opened or closed in any manager is told through; bound in the project's container.
  struct GlobalEvents {
    base::Signal<IWindowController&, WindowsManager&> OpenWindow;
    base::Signal<IWindowController&, WindowsManager&> WindowClosed;
  };

  void Describe(engine::Fields& fields) override;  // settings: names of settings files or folders
  void OnDestroy() override;
  void OnRectChanged() override { UpdateOrientation(); }

  // May be called again, which unloads everything first. Without a list, the designer's settings are used.
  void Initialize(ILocalizationListener* localization, GlobalEvents* events = nullptr);
  void Initialize(std::vector<UiSceneSettingsBase*> settings, ILocalizationListener* localization,
                  const IDeviceTypeProvider* device = nullptr, GlobalEvents* events = nullptr);
  bool IsInitialized() const { return _stack != nullptr; }
  void AddUiSceneSettings(UiSceneSettingsBase& settings);
  void RemoveSceneSettings(UiSceneSettingsBase& settings);  // unloads every window made from it
  void Unload();

  base::Signal<IWindowController&> OpenWindow;  // became the top by opening or going back
  base::Signal<IWindowController&> WindowClosed;
  base::Signal<VardScreenOrientation> OrientationChanged;

  VardScreenOrientation Orientation() const { return _orientation; }
  bool IsTablet() const override;
  // For those outside of the windows: takes the back key from the window on top until the next opening, going
  // back or closing. A window overrides OnBackKey instead.
  Action OnEscape;
  bool AnswerBackKey();  // false: neither `OnEscape` nor the window on top has an answer
  void BackClick();      // goes back when there is none

  IWindowController* GetTop() const { return _stack ? _stack->GetTop() : nullptr; }
  bool IsTopPopup() const { return _stack && _stack->IsTopPopup(); }
  template <class T>
  bool IsOpened() const {
    return _stack && _stack->IsOpened(WindowTypeOf<T>());
  }
  bool IsOpened(std::string_view screenId) const { return _stack && _stack->IsOpened(screenId); }
  // Of all windows in the stack, from the bottom up.
  std::vector<std::string> ScreenIds() const {
    return _stack ? _stack->ScreenIds() : std::vector<std::string>();
  }

  template <class T>
  T* Open(bool isPopup = false, WindowTransition transition = {}) {
    return dynamic_cast<T*>(Open(WindowTypeOf<T>(), {}, isPopup, std::move(transition)));
  }
  template <class T, class Value>
  T* Open(Value value, bool isPopup = false, WindowTransition transition = {}) {
    static_assert(std::is_base_of_v<IOpen<Value>, T>, "this window does not take such a value");
    const auto open = [&](IWindowController& window) {
      dynamic_cast<IOpen<Value>&>(window).Open(std::move(value));
    };
    return dynamic_cast<T*>(Open(WindowTypeOf<T>(), open, isPopup, std::move(transition)));
  }
  IWindowController* Open(const WindowType& type, const std::function<void(IWindowController&)>& open = {},
                          bool isPopup = false, WindowTransition transition = {});

  IWindowController* Back(WindowTransition transition = {});
  IWindowController* Back(int count, WindowTransition transition = {});
  template <class T>
  T* BackToSelectWindow(WindowTransition transition = {}) {
    return dynamic_cast<T*>(BackTo(WindowTypeOf<T>(), std::move(transition)));
  }
  template <class T>
  bool Close(bool withOpenPrevious = true) {
    return Close(WindowTypeOf<T>(), withOpenPrevious);
  }
  bool CloseTopmost(bool withOpenPrevious = true);
  void CloseAll();

  // The view of that type for the present orientation; made when there is none yet.
  AbstractWindowView* GetView(const engine::TypeInfo& type);
  // Another thing made from the settings' templates, such as a banner.
  const engine::Template* GetBlueprint(const engine::TypeInfo& type) const;

  IWindowController* GetController(const WindowType& type) override;
  void UnloadController(IWindowController& controller) override;

 protected:
  void UpdateOrientation();
  virtual bool FollowsOrientation() const { return true; }

 private:
  struct Window {
    const WindowType* type;
    const engine::TypeInfo* viewType;          // what its template was looked up by
    std::shared_ptr<IWindowController> owned;  // none: the node owns it
    base::Ref<IWindowController> controller;
    UiSceneSettingsBase* source;  // whose template it was made from
  };
  // A template that serves both orientations has one instance for both.
  struct ViewInstance {
    const engine::Template* blueprint;
    base::Ref<AbstractWindowView> view;
  };
  struct Found {
    const engine::Template* blueprint = nullptr;
    UiSceneSettingsBase* source = nullptr;
  };

  IWindowController* BackTo(const WindowType& type, WindowTransition transition);
  bool Close(const WindowType& type, bool withOpenPrevious);
  Found FindBlueprint(const engine::TypeInfo& type) const;
  AbstractWindowView* MakeView(const engine::Template& blueprint);
  IWindowController* TellOpened(IWindowController* controller);
  void TellClosed(IWindowController& controller);
  void Release(Window window);
  VardScreenOrientation ScreenOrientation() const;

  std::vector<std::string> _settingsNames;
  std::vector<std::unique_ptr<UiSceneSettings>> _ownSettings;
  std::vector<UiSceneSettingsBase*> _settings;
  const IDeviceTypeProvider* _device = nullptr;  // none: the engine's profile
  ILocalizationListener* _localization = nullptr;
  GlobalEvents* _events = nullptr;
  std::unique_ptr<NavigationStack> _stack;
  std::vector<Window> _windows;
  std::vector<ViewInstance> _views;
  VardScreenOrientation _orientation = VardScreenOrientation::Portrait;
};

using IWindowsManager = WindowsManager;

}  // namespace ui
