// The interfaces of all windows, and types that windows share.
//
// A window is either a controller with a separate view (AbstractWindowController), or one component that is
// both (AbstractWindowViewController).
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "base/enum_names.h"
#include "base/ref.h"
#include "base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "platform/services/status_bar_style.h"

namespace ui {

using Action = std::function<void()>;

// A bit mask of screen orientations, such as the ones that a layout supports.
enum class VardScreenOrientation { Nothing = 0, Portrait = 1, Landscape = 2, Everything = 3 };
constexpr bool HaveCommonOrientation(VardScreenOrientation a, VardScreenOrientation b) {
  return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

// Whether a window turns multi-touch on or off for the whole game while the window accepts input.
enum class VardUiMultiTouch { Ignore = 0, Enabled = 1, Disabled = 2 };
using platform::StatusBarStyle;

constexpr auto NamesOf(VardScreenOrientation) {
  using enum VardScreenOrientation;
  return base::EnumNames<VardScreenOrientation>(
      {{Nothing, "nothing"}, {Portrait, "portrait"}, {Landscape, "landscape"}, {Everything, "everything"}});
}
constexpr auto NamesOf(VardUiMultiTouch) {
  using enum VardUiMultiTouch;
  return base::EnumNames<VardUiMultiTouch>(
      {{Ignore, "ignore"}, {Enabled, "enabled"}, {Disabled, "disabled"}});
}

// Tells windows which language the game uses. Windows are mirrored in Arabic.
class ILocalizationListener {
 public:
  virtual ~ILocalizationListener() = default;
  virtual std::string GetLanguageCode() const = 0;
  virtual bool IsArabic() const = 0;
  base::Signal<const std::string&> LocalizationChanged;  // the new language code
};

// Adapts a window's layout to the safe area, the part of the screen that no notch or system bar covers.
class SafeAreaBase : public engine::Component {
 public:
  virtual bool IsApplied() const = 0;
  virtual void Apply() = 0;
  virtual void OnRotate(VardScreenOrientation newOrientation) = 0;
  base::Signal<> Applied;
};

// Settings that are read from a window's layout file.
struct WindowProperties {
  bool showsStatusBar = true;
  StatusBarStyle statusBarStyle = StatusBarStyle::Default;
  bool isOneOff = false;
  VardUiMultiTouch multiTouch = VardUiMultiTouch::Ignore;
  base::Ref<SafeAreaBase> safeArea;
  void Describe(engine::Fields& fields);  // Fields: statusBar, statusBarStyle, oneOff, multiTouch, safeArea
};

class IBackButtonListener {
 public:
  virtual ~IBackButtonListener() = default;
  Action BackClick;  // set by the window manager
};

// Animates the change from one window to another. Calls `onComplete` once, when the animation has ended.
class IWindowTransition {
 public:
  virtual ~IWindowTransition() = default;
  virtual void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) = 0;
};
using WindowTransition = std::shared_ptr<IWindowTransition>;

// Components that animate how a view appears and disappears. They call `showLogic` when the view must become
// visible, and `hideLogic` when it must become invisible.
class IShowAnimation {
 public:
  virtual ~IShowAnimation() = default;
  virtual void PlayShow(Action showLogic, Action onComplete) = 0;
};
class IHideAnimation {
 public:
  virtual ~IHideAnimation() = default;
  virtual void PlayHide(Action hideLogic, Action onComplete) = 0;
};

// Implemented by windows whose status bar style can be different each time they open.
class IStatusBarChangeable {
 public:
  virtual ~IStatusBarChangeable() = default;
  virtual StatusBarStyle GetStatusBarStyle() const = 0;
};

// How a window affects the status bar while other windows are open.
struct StatusBarRules {
  // Whether this window's dark background stays visible behind the next window only, or behind all windows
  // above this one.
  enum class DarkBackground { None, ForNextWindow, ForAllAbove };
  DarkBackground darkBackground = DarkBackground::None;
  // Whether this window uses the `Light` status bar style in front of another window's dark background.
  bool isLightOverDarkBackground = false;
  bool restoresStyleOnClose = false;  // closing the window restores the theme's style
};

// Implemented by windows that take a value when they open. `Open` is called before the window is shown.
template <class T>
class IOpen {
 public:
  virtual ~IOpen() = default;
  virtual void Open(T value) = 0;
};

class AbstractWindowView;
class WindowsManager;

// The common base of all windows. It decides when a window's hooks are called. While a window is shown, it
// follows the game's language and the orientation of the screen. A base::Ref to a window becomes null when
// the window is destroyed.
class IWindowController {
 public:
  virtual ~IWindowController() = default;

  // Identifies the screen, for example in analytics and in the window history.
  virtual std::string ScreenId() const = 0;
  virtual engine::Node* GetView() const = 0;
  virtual const WindowProperties& Properties() const = 0;
  VardUiMultiTouch MultiTouch() const { return Properties().multiTouch; }
  bool IsStatusBar() const { return Properties().showsStatusBar; }
  StatusBarStyle StatusBar() const { return Properties().statusBarStyle; }
  // True if this window is destroyed whenever it closes or is hidden, and recreated when it is needed again.
  bool IsOneOff() const { return Properties().isOneOff; }
  SafeAreaBase* SafeArea() const { return Properties().safeArea.Get(); }
  virtual StatusBarRules GetStatusBarRules() const { return {}; }
  // Called on the top window when the player presses the back key. Returns true if the key needs no further
  // handling.
  virtual bool OnBackKey() { return false; }
  bool IsSubscribed() const { return _isSubscribed; }  // whether the window accepts input
  bool IsShown() const { return _isShown; }            // false as soon as the window starts to disappear
  // The orientation that this window was last adapted to.
  VardScreenOrientation ActualWindowOrientation() const { return _orientation; }

  // The window manager and its stack call the functions below:
  //   created:   Init
  //   opened:    Show, then Subscribe after the show animation
  //   closed:    Unsubscribe, Hide
  //   destroyed: Unload
  void Init(WindowsManager& manager, AbstractWindowView* view, ILocalizationListener* localization);
  void Subscribe();
  void Unsubscribe();
  virtual void Show(bool playAnimation, Action onComplete);
  // If `beforePopup` is true, the window stays visible below the popup that covers it.
  virtual void Hide(bool beforePopup, bool playAnimation, Action onComplete);
  // Hides the window if it is still visible, and calls OnUnload. Derived classes then destroy the view.
  virtual void Unload();

  // Transitions that callers can use to open and close this window. They aren't used automatically.
  WindowTransition DefaultOpenTransaction;
  WindowTransition DefaultCloseTransaction;

 protected:
  WindowsManager& Manager() const { return *_manager; }
  ILocalizationListener* Localization() const { return _localization; }
  bool IsUnloaded() const { return _isUnloaded; }

  // These hooks are called in this order, from the creation of the window to its end.
  virtual void OnInit() {}
  virtual void ApplyLocalization(const std::string& languageCode);  // mirrors the window in Arabic
  virtual void AfterShow() {}
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() {}
  virtual void AfterHide() {}
  virtual void OnUnload() {}

  // --- for the two classes that implement the private functions below
  void ApplyCurrentLanguage();
  void AdaptToMissedRotation();  // adapts the window if the screen was rotated while it was hidden
  void StopFollowingOrientation() { _orientationSubscription.Dispose(); }

 private:
  // AbstractWindowController passes these calls on to its view. AbstractWindowViewController is its own view.
  virtual void InitView(AbstractWindowView* separateView) = 0;  // null if the window is its own view
  virtual void SetTakesInput(bool takesInput) = 0;
  virtual void Appear(bool playAnimation, Action onComplete) = 0;  // also calls AfterShow
  // Calls StopFollowingOrientation as soon as the window needn't adapt to the screen any more.
  virtual void Disappear(bool playAnimation, Action onHidden) = 0;
  virtual void AdaptToOrientation(VardScreenOrientation orientation) = 0;

  void FollowLanguageAndOrientation();
  void SetOrientation(VardScreenOrientation orientation);
  void StartHiding(bool playAnimation, Action onComplete);

  bool _isShown = false;
  bool _isUnloaded = false;
  VardScreenOrientation _orientation = VardScreenOrientation::Portrait;
  base::Subscription _orientationSubscription;  // exists while the window is visible
  WindowsManager* _manager = nullptr;           // owns this window
  ILocalizationListener* _localization = nullptr;
  base::Subscription _languageSubscription;
  bool _isSubscribed = false;
  bool _wasMultiTouch = false;  // before this window accepted input
};

inline void Run(const Action& action) {
  if (action) action();
}

inline void ShowInstantly(IWindowController& window) {
  window.Show(/*playAnimation*/ false, {});
}
inline void HideInstantly(IWindowController& window) {
  window.Hide(/*beforePopup*/ false, /*playAnimation*/ false, {});
}

}  // namespace ui
