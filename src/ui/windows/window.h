// What every window is, whatever it shows, and what the windows around it agree on.
//
// A window is either a plain controller with a view of its own (AbstractWindowController), whose view can be
// exchanged when the screen turns, or one component that is both (AbstractWindowViewController).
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

// A mask of the orientations that something is made for; a manager is always in one of the two.
enum class VardScreenOrientation { Nothing = 0, Portrait = 1, Landscape = 2, Everything = 3 };
constexpr bool Share(VardScreenOrientation a, VardScreenOrientation b) {
  return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

// What a window does to the global multi-touch switch while it takes input.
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

// The language as windows see it: Arabic mirrors them.
class ILocalizationListener {
 public:
  virtual ~ILocalizationListener() = default;
  virtual std::string GetLanguageCode() const = 0;
  virtual bool IsArabic() const = 0;
  base::Signal<const std::string&> LocalizationChanged;  // the new code
};

// Brings itself out of the way of notches and bars.
class SafeAreaBase : public engine::Component {
 public:
  virtual bool IsApplied() const = 0;
  virtual void Apply() = 0;
  virtual void OnRotate(VardScreenOrientation newOrientation) = 0;
  base::Signal<> Applied;
};

// The screen's attributes that a designer sets, the same for both kinds of window.
struct WindowLook {
  bool isStatusBar = true;
  StatusBarStyle statusBarStyle = StatusBarStyle::Default;
  bool isOneOff = false;
  VardUiMultiTouch multiTouch = VardUiMultiTouch::Ignore;
  base::Ref<SafeAreaBase> safeArea;
  void Describe(engine::Fields& fields);  // statusBar, statusBarStyle, oneOff, multiTouch, safeArea
};

class IBackButtonListener {
 public:
  virtual ~IBackButtonListener() = default;
  Action BackClick;  // set by the windows manager
};

// Moves from one window to the next; `onComplete` runs once, at its end.
class IWindowTransition {
 public:
  virtual ~IWindowTransition() = default;
  virtual void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) = 0;
};
using WindowTransition = std::shared_ptr<IWindowTransition>;

// Components of a view that play its coming and going. `showLogic` is called at the moment when the view
// must become visible, `hideLogic` when it must vanish.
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

// A window that chooses the style of its status bar each time it is opened.
class IStatusBarChangeable {
 public:
  virtual ~IStatusBarChangeable() = default;
  virtual StatusBarStyle GetStatusBarStyle() const = 0;
};

// How a window affects the status bar of the windows around it.
struct StatusBarRules {
  // Whether its dark screen shows behind the window that is opened next, or behind all above it.
  enum class DarkGround { None, ForNextWindow, ForAllAbove };
  DarkGround darkGround = DarkGround::None;
  bool isLightOverDarkGround = false;  // whatever style it has otherwise
  bool restoresOnClose = false;        // the style of the theme comes back when it closes
};

// A window that is opened with a value; it gets it just before it is pushed.
template <class T>
class IOpen {
 public:
  virtual ~IOpen() = default;
  virtual void Open(T value) = 0;
};

class AbstractWindowView;
class WindowsManager;

// A Ref to it reads as none once the window is unloaded.
class IWindowController {
 public:
  virtual ~IWindowController() = default;

  // The name under which others know this screen: the window history, advertising, "what is on top".
  virtual std::string ScreenId() const = 0;
  virtual engine::Node* GetView() const = 0;
  virtual const WindowLook& Look() const = 0;
  VardUiMultiTouch MultiTouch() const { return Look().multiTouch; }
  bool IsStatusBar() const { return Look().isStatusBar; }
  StatusBarStyle StatusBar() const { return Look().statusBarStyle; }
  // Unloaded whenever it is closed or covered by a full window, and built again when needed.
  bool IsOneOff() const { return Look().isOneOff; }
  SafeAreaBase* SafeArea() const { return Look().safeArea.Get(); }
  virtual StatusBarRules GetStatusBarRules() const { return {}; }
  // The back key. Asked only of the window on top, and only while it takes input. Answers whether the window
  // has something to do with the key; doing nothing on purpose counts.
  virtual bool OnBackKey() { return false; }
  bool IsSubscribed() const { return _isSubscribed; }
  bool IsShown() const { return _isShown; }

  // Called by the windows manager and its stack, in this order: initialised once; for each opening shown,
  // then subscribed when the animation has ended; for each closing unsubscribed, then hidden; unloaded.
  virtual void Init(WindowsManager& manager, AbstractWindowView* view,
                    ILocalizationListener* localization) = 0;
  virtual void Subscribe() = 0;
  virtual void Unsubscribe() = 0;
  virtual void Show(bool playAnimation, Action onComplete) = 0;
  // `beforePopup`: a pop-up is about to cover it, and it stays visible.
  virtual void Hide(bool beforePopup, bool playAnimation, Action onComplete) = 0;
  virtual void Unload() = 0;

  // Transitions that a window may carry for its callers.
  WindowTransition DefaultOpenTransaction;
  WindowTransition DefaultCloseTransaction;

 protected:
  void TakeMultiTouch(engine::Engine& engine);
  void GiveMultiTouchBack(engine::Engine& engine);

  bool _isSubscribed = false;
  bool _isShown = false;
  bool _isUnloaded = false;
  VardScreenOrientation _orientation = VardScreenOrientation::Portrait;  // of the manager, last handled

 private:
  bool _wasMultiTouch = false;
};

inline void Run(const Action& action) {
  if (action) action();
}

}  // namespace ui
