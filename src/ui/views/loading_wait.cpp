#include "ui/views/loading_wait.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

// The loading screen that a LoadingWait has opened. It outlives the LoadingWait if it can't be closed
// immediately.
struct LoadingWait::Screen {
  base::Ref<WindowsManager> windows;
  bool isPopup = false;
  double openedAt = 0;
  bool (WindowsManager::*isOpened)() const = nullptr;
  bool (WindowsManager::*close)(bool withOpenPrevious) = nullptr;
  base::Ref<IWindowController> window;
  bool hasResult = false;
  bool isClosed = false;

  bool IsStacked() const { return windows && (*windows.*isOpened)(); }
  // Also checks the stack: a window that is removed during its show animation doesn't report that it has
  // closed.
  bool IsOpen() const { return !isClosed && window && IsStacked(); }
  void Close() const {
    if (IsStacked()) (*windows.*close)(/*withOpenPrevious*/ true);
  }

  // Returns whether the screen has finished appearing, nothing covers it, and the time `after` has passed.
  bool CanClose(double after) const { return window->IsSubscribed() && windows->engine().Time() > after; }
  static engine::Routine WaitUntilClosable(std::shared_ptr<Screen> screen, double after, Action action) {
    while (screen->IsOpen() && !screen->CanClose(after)) co_await engine::NextFrame();
    if (screen->IsOpen()) action();
  }
  static void CallWhenClosable(const std::shared_ptr<Screen>& screen, double after, Action action) {
    WindowsManager& windows = *screen->windows;
    windows.engine().GetRoutines().Start(WaitUntilClosable(screen, after, std::move(action)), &windows);
  }
};

LoadingWait::~LoadingWait() {
  if (!IsShown()) return;
  // Don't close the screen in this destructor, because the whole game may be shutting down.
  const double now = _screen->windows->engine().Time();
  Screen::CallWhenClosable(_screen, now, [screen = _screen] { screen->Close(); });
}

// --- the loading screen

template <class Window, class ValueFor>
bool LoadingWait::Open(WindowsManager& windows, bool isPopup, Action onLeft, const ValueFor& valueFor) {
  // If a loading screen is already on top, it wouldn't be opened again and wouldn't notify this object when
  // it closes.
  if (dynamic_cast<Window*>(windows.GetTop())) return false;
  _whileWaiting.Clear();
  _whileNeeded.Clear();
  _screen = std::make_shared<Screen>(Screen{.windows = windows,
                                            .isPopup = isPopup,
                                            .openedAt = windows.engine().Time(),
                                            .isOpened = &WindowsManager::IsOpened<Window>,
                                            .close = &WindowsManager::Close<Window>});
  const auto leave = _whileWaiting.WhileAlive([this, onLeft = std::move(onLeft)] {
    _whileWaiting.Clear();
    Run(onLeft);
  });
  const Action onClosed = [screen = _screen, leave] {
    screen->isClosed = true;
    leave();
  };
  _screen->window = windows.Open<Window>(valueFor(onClosed), isPopup);
  return IsShown();
}

bool LoadingWait::Show(WindowsManager& windows, Action onLeft, bool isPopup) {
  return Open<LoadingScreen>(windows, isPopup, std::move(onLeft), [](Action onClosed) { return onClosed; });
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

void LoadingWait::Succeed(std::function<bool()> open, Action otherwise, float leastSeconds) {
  if (!IsShown() || std::exchange(_screen->hasResult, true)) return;
  _whileWaiting.Clear();
  const auto callOtherwise = _whileNeeded.WhileAlive([otherwise = std::move(otherwise)] { Run(otherwise); });
  const auto handleResult = [screen = _screen, open = std::move(open), callOtherwise] {
    // A popup must be closed first, or else the window below it would stay visible behind the new one.
    if (screen->isPopup) screen->Close();
    bool isOpen = false;
    if (open) engine::RunSafely("LoadingWait.Succeed", [&] { isOpen = open(); });
    if (!screen->isPopup) screen->Close();
    if (!isOpen) callOtherwise();
  };
  Screen::CallWhenClosable(_screen, _screen->openedAt + leastSeconds, _whileNeeded.WhileAlive(handleResult));
}

void LoadingWait::Close(Action then) {
  if (!IsShown()) return;
  _whileNeeded.Clear();
  _screen->hasResult = false;
  Fail(std::move(then));
}

}  // namespace ui
