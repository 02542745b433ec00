// Opens and closes the windows below its node, and adapts them when the screen rotates.
//
//   manager.Open<OptionsWindowController>();              // hides the current window
//   manager.Open<AlertPopup, AlertData>({...}, AsPopup);  // the current window stays visible
//   manager.Back();
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/scene/component.h"
#include "ui/windows/navigation_stack.h"
#include "ui/windows/ui_scene_settings.h"
#include "ui/windows/window_controller.h"
#include "ui/windows/window_factory.h"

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
  void AddUiSceneSettings(UiSceneSettingsBase& settings) { _factory.AddSettings(settings); }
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
    return IsOpened(WindowTypeOf<T>());
  }
  bool IsOpened(const WindowType& type) const { return _stack && _stack->IsOpened(type); }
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

  // While an animation is replacing the top window, Back() and CloseTopmost() have no effect. Close() doesn't
  // close the new top window either, but still returns true. Back(count) isn't affected.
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
  bool Close(const WindowType& type, bool withOpenPrevious = true);
  bool CloseTopmost(bool withOpenPrevious = true);
  void CloseAll();

  // Returns the view of this type for the current orientation, or null if there is no layout for it. Creates
  // the view if necessary.
  AbstractWindowView* GetView(const engine::TypeInfo& type) { return _factory.GetView(type); }
  // Returns the layout template for a type, or null. The type can be any component, not only a window.
  const engine::Template* GetBlueprint(const engine::TypeInfo& type) const {
    return _factory.GetBlueprint(type);
  }

  IWindowController* GetController(const WindowType& type) override { return _factory.GetController(type); }
  void UnloadController(IWindowController& controller) override { _factory.UnloadController(controller); }

 protected:
  void UpdateOrientation();
  virtual bool FollowsOrientation() const { return true; }

 private:
  IWindowController* BackTo(const WindowType& type, WindowTransition transition);
  IWindowController* NotifyOpened(IWindowController* controller);
  void NotifyClosed(IWindowController& controller);
  VardScreenOrientation ScreenOrientation() const;

  std::vector<std::string> _settingsNames;
  std::vector<std::unique_ptr<UiSceneSettings>> _ownSettings;
  const IDeviceTypeProvider* _deviceTypeProvider = nullptr;  // if null, the engine's device profile is used
  GlobalEvents* _events = nullptr;
  WindowFactory _factory{*this};
  std::unique_ptr<NavigationStack> _stack;
  VardScreenOrientation _orientation = VardScreenOrientation::Portrait;
};

using IWindowsManager = WindowsManager;

}  // namespace ui
