#include "ui/loading/loading_wait.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

// The loading screen that a LoadingWait has opened. It can outlive the LoadingWait, because it can't always
// be closed immediately.
struct LoadingWait::Screen {
  base::Ref<WindowsManager> windows;
  const WindowType* type = nullptr;
  bool isPopup = false;
  double openTime = 0;
  base::Ref<IWindowController> window;
  bool hasResult = false;
  bool isClosed = false;

  bool IsStacked() const { return windows && windows->IsOpened(*type); }
  // Also checks the stack, because a window that is removed before it is shown doesn't report that it has
  // closed.
  bool IsOpen() const { return !isClosed && window && IsStacked(); }
  void Close() const {
    if (IsStacked()) windows->Close(*type);
  }

  // Closes the screen and calls `openWindow`. Returns whether the new window is open.
  bool ReplaceWith(const std::function<bool()>& openWindow) const {
    // Close a popup first, or else the window below it would stay visible behind the new one.
    if (isPopup) Close();
    bool isOpen = false;
    if (openWindow) engine::RunSafely("LoadingWait.Succeed", [&] { isOpen = openWindow(); });
    if (!isPopup) Close();
    return isOpen;
  }

  // Returns true if the screen is fully shown, no other window covers it, and `earliestTime` has passed.
  bool CanClose(double earliestTime) const {
    return window->IsSubscribed() && windows->engine().Time() > earliestTime;
  }
  static engine::Routine WaitUntilClosable(std::shared_ptr<Screen> screen, double earliestTime,
                                           Action action) {
    while (screen->IsOpen() && !screen->CanClose(earliestTime)) co_await engine::NextFrame();
    if (screen->IsOpen()) action();
  }
  static void CallWhenClosable(const std::shared_ptr<Screen>& screen, double earliestTime, Action action) {
    WindowsManager& windows = *screen->windows;
    windows.engine().GetRoutines().Start(WaitUntilClosable(screen, earliestTime, std::move(action)),
                                         &windows);
  }
};

LoadingWait::~LoadingWait() {
  if (!IsShown()) return;
  // Don't close the screen in this destructor, because the whole game may be shutting down.
  const double now = _screen->windows->engine().Time();
  Screen::CallWhenClosable(_screen, now, [screen = _screen] { screen->Close(); });
}

// --- the loading screen

template <class LoadingWindow, class ParameterMaker>
bool LoadingWait::Open(WindowsManager& windows, bool isPopup, Action onCancelled,
                       const ParameterMaker& makeParameter) {
  // A loading screen that is already on top can't be opened again.
  if (dynamic_cast<LoadingWindow*>(windows.GetTop())) return false;
  _waitingScope.Clear();
  _pendingResultScope.Clear();
  _screen = std::make_shared<Screen>(Screen{.windows = windows,
                                            .type = &WindowTypeOf<LoadingWindow>(),
                                            .isPopup = isPopup,
                                            .openTime = windows.engine().Time()});
  const auto cancelIfStillWaiting = _waitingScope.WhileAlive([this, onCancelled = std::move(onCancelled)] {
    _waitingScope.Clear();
    Run(onCancelled);
  });
  const Action onClosed = [screen = _screen, cancelIfStillWaiting] {
    screen->isClosed = true;
    cancelIfStillWaiting();
  };
  _screen->window = windows.Open<LoadingWindow>(makeParameter(onClosed), isPopup);
  return IsShown();
}

bool LoadingWait::Show(WindowsManager& windows, Action onCancelled, bool isPopup) {
  return Open<LoadingScreen>(windows, isPopup, std::move(onCancelled),
                             [](Action onClosed) { return onClosed; });
}

bool LoadingWait::Show(WindowsManager& windows, VardLoadingScreenData data) {
  return Open<VardLoadingScreenController>(windows, false, data.OnClose, [&data](Action onClosed) {
    data.OnClose = std::move(onClosed);
    return data;
  });
}

bool LoadingWait::IsShown() const {
  return _screen && _screen->IsOpen();
}

// --- the result

void LoadingWait::Succeed(std::function<bool()> openWindow, Action onNotOpened, float minimumSeconds) {
  if (!IsShown() || _screen->hasResult) return;
  _screen->hasResult = true;
  _waitingScope.Clear();
  const Action reportNotOpened =
      _pendingResultScope.WhileAlive([onNotOpened = std::move(onNotOpened)] { Run(onNotOpened); });
  const Action showResult =
      _pendingResultScope.WhileAlive([screen = _screen, openWindow = std::move(openWindow), reportNotOpened] {
        const bool isOpen = screen->ReplaceWith(openWindow);
        if (!isOpen) reportNotOpened();
      });
  const double earliestTime = _screen->openTime + minimumSeconds;
  Screen::CallWhenClosable(_screen, earliestTime, showResult);
}

void LoadingWait::Close(Action onClosed) {
  if (!IsShown()) return;
  _pendingResultScope.Clear();
  _screen->hasResult = false;
  Fail(std::move(onClosed));
}

}  // namespace ui
