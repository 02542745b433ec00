// Decides which of a screen's popups the player sees: one at a time, the most important that wants to.
//
//   ScreenPopupsResolver<IPopup> popups(windows, ResolverType::MainScreen);
//   popups.Add(std::make_unique<TournamentsPopup>());
//   popups.ShowPopup(CallPlacement::Outside);          // the screen is there
//
// After a popup closed the main menu asks all of them again, the win screen the same one.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/ref.h"
#include "base/scope.h"
#include "engine/motion/routine.h"
#include "menu/popups/popup.h"

namespace ui {
class IWindowController;
class WindowsManager;
}  // namespace ui

namespace menu {

// Why popups are asked.
enum class CallPlacement {
  Outside = 0,         // their screen was opened
  Request = 1,         // one of them has something to say
  FromBackground = 2,  // the player came back
  NextPopup = 3,       // one has closed, on the main menu
  SamePopup = 4        // the same on the win screen
};
enum class ResolverType { Undefined = 0, MainScreen = 1, WinScreen = 2 };

class PopupsResolver {
 public:
  PopupsResolver(ui::WindowsManager& windowsManager, ResolverType type);
  virtual ~PopupsResolver();
  PopupsResolver(const PopupsResolver&) = delete;
  PopupsResolver& operator=(const PopupsResolver&) = delete;

  void InitPopups();
  // The priority of the popup that it concerns; none when nothing is shown.
  std::optional<PopupPriority> ShowPopup(CallPlacement placement);
  // Off while the screen is hidden: then no popup is heard.
  void SetActive(bool isActive) { _requestByEventIsEnabled = isActive; }

  base::Signal<> PopupClosed;

 protected:
  void AddPopup(std::unique_ptr<IPopup> popup);

 private:
  struct Entry {
    std::unique_ptr<IPopup> popup;
    base::Subscription request;
    base::Subscription closed;
  };

  bool TryOpenPopup(IPopup& popup);
  bool IsSomethingOnTop() const;
  bool IsOnOwnScreen() const;
  void OnPopupClosed(IPopup& popup);
  void OnWindowClosed();
  void OnBackInForeground();
  void AskAgainLater();
  engine::Routine AskAgain();
  engine::Routine AskAfterFrame();

  base::Ref<ui::WindowsManager> _windows;
  base::Ref<ui::WindowsManager> _lastingWindows;  // above all scenes
  ResolverType _type;
  std::vector<Entry> _popups;  // the highest priority first
  IPopup* _activePopup = nullptr;
  IPopup* _lastPopup = nullptr;  // the one that was active before
  bool _requestByEventIsEnabled = true;
  bool _requestToShowWhenActivePopup = false;  // a popup asked while something else was on top
  bool _isAlreadyCalledFromOutside = false;
  engine::RoutineHandle _nextPopup;
  engine::RoutineHandle _afterFrame;
  base::Scope _subscriptions;
};

// For popups that their screen tells more than all have in common.
template <class T>
class ScreenPopupsResolver : public PopupsResolver {
 public:
  using PopupsResolver::PopupsResolver;
  void Add(std::unique_ptr<T> popup) {
    T& added = *popup;
    AddPopup(std::move(popup));
    OnAdd(added);
  }

 protected:
  virtual void OnAdd(T& /*popup*/) {}
};

}  // namespace menu
