// Owns all windows below its node. It creates each one from its layout when it is first opened, keeps the
// open ones in a stack, and adapts them when the screen rotates.
//
//   manager.Open<OptionsWindowController>();                       // hides the current window
//   manager.Open<AlertPopup, AlertData>({...}, AsPopup);  // the current window stays visible
//   manager.Back();
#pragma once

#include <memory>
#include <string>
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

inline constexpr bool AsPopup = true;  // for WindowsManager::Open

class WindowsManager : public engine::Component, public IControllersFactory, public IDeviceTypeProvider {
 public:
  // Pass the same object to several managers to be notified when any of them opens or closes a window.
  struct GlobalEvents {
    base::Signal<IWindowController&, WindowsManager&> OpenWindow;
    base::Signal<IWindowController&, WindowsManager&> WindowClosed;
  };

  // Fields: settings (names of UiSceneSettings files, or of folders with such files)
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override;
  void OnRectChanged() override { UpdateOrientation(); }

  // If called again, unloads all windows first. Without `settings`, loads the files that are listed in the
  // layout.
  void Initialize(ILocalizationListener* localization, GlobalEvents* events = nullptr);
  void Initialize(std::vector<UiSceneSettingsBase*> settings, ILocalizationListener* localization,
                  const IDeviceTypeProvider* device = nullptr, GlobalEvents* events = nullptr);
  bool IsInitialized() const { return _stack != nullptr; }
  void AddUiSceneSettings(UiSceneSettingsBase& settings);
  void RemoveSceneSettings(UiSceneSettingsBase& settings);  // also unloads the windows made from them
  void Unload();

  // Raised with the new top window after a window was opened or the player went back. Close doesn't raise it.
  base::Signal<IWindowController&> OpenWindow;
  base::Signal<IWindowController&> WindowClosed;
  base::Signal<VardScreenOrientation> OrientationChanged;

  VardScreenOrientation Orientation() const { return _orientation; }
  bool IsTablet() const override;
  // Lets other code handle the back key until a window is opened or closed. Windows should override OnBackKey
  // instead.
  Action OnEscape;
  bool HandleBackKey();  // calls OnEscape, or else the top window; returns whether the key was handled
  void BackClick();      // like HandleBackKey, but goes back if nothing handled the key

  IWindowController* GetTop() const { return _stack ? _stack->GetTop() : nullptr; }
  // Returns the screen id of the top window, or an empty string if no window is open.
  std::string TopScreenId() const { return GetTop() ? GetTop()->ScreenId() : std::string(); }
  bool IsTopPopup() const { return _stack && _stack->IsTopPopup(); }
  template <class T>
  bool IsOpened() const {
    return _stack && _stack->IsOpened(WindowTypeOf<T>());
  }
  bool IsOpened(std::string_view screenId) const { return _stack && _stack->IsOpened(screenId); }
  // Returns the ids of all windows in the stack, from bottom to top.
  std::vector<std::string> ScreenIds() const {
    return _stack ? _stack->ScreenIds() : std::vector<std::string>();
  }

  template <class T>
  T* Open(bool isPopup = false, WindowTransition transition = {}) {
    return dynamic_cast<T*>(Open(WindowTypeOf<T>(), {}, isPopup, std::move(transition)));
  }
  template <class T, class Value>
  T* Open(Value value, bool isPopup = false, WindowTransition transition = {}) {
    static_assert(std::is_base_of_v<IOpen<Value>, T>,
                  "this window can't be opened with a value of this type");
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

  // Returns the view of this type for the current orientation, or null if there is no layout for it. Creates
  // the view if necessary.
  AbstractWindowView* GetView(const engine::TypeInfo& type);
  // Returns the layout template for a type, or null. The type can be any component, not only a window.
  const engine::Template* GetBlueprint(const engine::TypeInfo& type) const;

  IWindowController* GetController(const WindowType& type) override;
  void UnloadController(IWindowController& controller) override;

 protected:
  void UpdateOrientation();
  virtual bool FollowsOrientation() const { return true; }

 private:
  struct Window {
    const WindowType* type;
    const engine::TypeInfo* viewType;          // the type that its layout template is registered for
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

  IWindowController* BackTo(const WindowType& type, WindowTransition transition);
  bool Close(const WindowType& type, bool withOpenPrevious);
  FoundBlueprint FindBlueprint(const engine::TypeInfo& type) const;
  IWindowController* CreateComponentWindow(const WindowType& type);
  IWindowController* CreateWindowWithView(const WindowType& type);
  AbstractWindowView* CreateView(const engine::Template& blueprint);
  IWindowController* NotifyOpened(IWindowController* controller);
  void NotifyClosed(IWindowController& controller);
  void UnloadWindow(Window window);
  void UnloadWindowsOf(const UiSceneSettingsBase& settings);
  void UnloadRemainingViewsOf(const UiSceneSettingsBase& settings);
  VardScreenOrientation ScreenOrientation() const;

  std::vector<std::string> _settingsNames;
  std::vector<std::unique_ptr<UiSceneSettings>> _ownSettings;
  std::vector<UiSceneSettingsBase*> _settings;
  const IDeviceTypeProvider* _deviceTypeProvider = nullptr;  // if null, the engine's device profile is used
  ILocalizationListener* _localization = nullptr;
  GlobalEvents* _events = nullptr;
  std::unique_ptr<NavigationStack> _stack;
  std::vector<Window> _windows;
  std::vector<ViewInstance> _views;
  VardScreenOrientation _orientation = VardScreenOrientation::Portrait;
};

using IWindowsManager = WindowsManager;

}  // namespace ui
