// Chooses which popup a screen shows: the one with the highest priority that has something to show.
//
//   ScreenPopupsResolver<IPopup> popups(windows, ResolverType::MainScreen);
//   popups.Add(std::make_unique<TournamentsPopup>());
//   popups.ShowPopup(CallPlacement::Outside);   // when the screen has opened
//
// After a popup has closed, the main menu tries all popups again. The win screen only tries the same popup
// again, and only if ShowPopupRequest was raised while it was open.
#pragma once

#include <initializer_list>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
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

// Why ShowPopup() was called.
enum class CallPlacement {
  Outside = 0,         // the screen was opened
  Request = 1,         // a popup has something to show
  FromBackground = 2,  // the player has returned to the game
  NextPopup = 3,       // a popup has closed in the main menu
  SamePopup = 4        // a popup has closed on the win screen
};
enum class ResolverType { Undefined = 0, MainScreen = 1, WinScreen = 2 };

class PopupsResolver {
 public:
  PopupsResolver(ui::WindowsManager& windowsManager, ResolverType type);
  virtual ~PopupsResolver();
  PopupsResolver(const PopupsResolver&) = delete;
  PopupsResolver& operator=(const PopupsResolver&) = delete;

  void InitPopups();
  // Returns the priority of the popup that was opened, if any. If `trigger` is SamePopup, can also return
  // the priority of the last popup even though it wasn't opened again.
  std::optional<PopupPriority> ShowPopup(CallPlacement trigger);
  // Call this when the screen is shown or hidden. While it is hidden, requests from popups are ignored.
  void SetActive(bool isActive) { _requestByEventIsEnabled = isActive; }

  base::Signal<> PopupClosed;

 protected:
  void AddPopup(std::unique_ptr<IPopup> popup);

 private:
  struct PopupEntry {
    std::unique_ptr<IPopup> popup;
    base::Subscription requestSubscription;
    base::Subscription closeSubscription;
  };

  void ListenToClosedWindows();
  PopupPriority ReopenLastPopup();
  std::optional<PopupPriority> OpenMostImportantPopup();
  bool TryOpenPopup(IPopup& popup);
  bool IsAnyPopupOpen() const;
  void OnPopupClosed(IPopup& popup);
  void MarkActivePopupAsClosed() { _lastPopup = std::exchange(_activePopup, nullptr); }
  void OnWindowClosed();
  void ScheduleNextPopup();
  // Returns true if one of these screens is visible and no other window covers it.
  bool IsOnTop(std::initializer_list<std::string_view> screenIds) const;

  // --- only in the main menu
  void ListenToReturnsToGame();
  bool IsMenuOnTop() const;
  engine::Routine ShowPopupAfterReturnToGame();
  engine::Routine ShowNextPopupInMenu();

  // --- only on the win screen
  bool IsWinScreenOnTop() const;
  engine::Routine ReopenPopupOnWinScreen();

  base::Ref<ui::WindowsManager> _windows;
  base::Ref<ui::WindowsManager> _globalWindows;  // the manager of the windows above all scenes
  ResolverType _type;
  std::vector<PopupEntry> _popups;  // the highest priority first
  IPopup* _activePopup = nullptr;
  IPopup* _lastPopup = nullptr;  // the popup that was active before the current one
  bool _requestByEventIsEnabled = true;
  bool _requestToShowWhenActivePopup = false;  // a popup made a request while something else was on top
  bool _isAlreadyCalledFromOutside = false;
  engine::RoutineHandle _nextPopupRoutine;
  engine::RoutineHandle _foregroundRoutine;
  base::Scope _subscriptions;
};

// A PopupsResolver for popups of type `T`. Override OnAdd() to pass data to each popup.
template <class T>
class ScreenPopupsResolver : public PopupsResolver {
 public:
  using PopupsResolver::PopupsResolver;
  void Add(std::unique_ptr<T> popup) {
    T& addedPopup = *popup;
    AddPopup(std::move(popup));
    OnAdd(addedPopup);
  }

 protected:
  virtual void OnAdd(T& /*popup*/) {}
};

}  // namespace menu
