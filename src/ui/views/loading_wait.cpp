#include "ui/views/loading_wait.h"

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

// One showing. It outlives the wait when it can't be closed at once.
struct LoadingWait::Screen {
  base::Ref<WindowsManager> windows;
  bool isPopup = false;
  double openedAt = 0;
  bool (WindowsManager::*isOpened)() const = nullptr;
  bool (WindowsManager::*close)(bool withOpenPrevious) = nullptr;
  base::Ref<IWindowController> window;
  bool isAnswered = false;
  bool isClosed = false;

  bool IsStacked() const { return windows && (*windows.*isOpened)(); }
  // One that is taken away before it has come in doesn't tell that it has closed.
  bool IsThere() const { return !isClosed && window && IsStacked(); }
  void Close() const {
    if (IsStacked()) (*windows.*close)(/*withOpenPrevious*/ true);
  }

  // It has come in, nothing covers it, and that moment is over.
  bool IsFree(double after) const { return window->IsSubscribed() && windows->engine().Time() > after; }
  static engine::Routine RunWhenFree(std::shared_ptr<Screen> screen, double after, Action action) {
    while (screen->IsThere() && !screen->IsFree(after)) co_await engine::NextFrame();
    if (screen->IsThere()) action();
  }
  static void WhenFree(const std::shared_ptr<Screen>& screen, double after, Action action) {
    WindowsManager& windows = *screen->windows;
    windows.engine().GetRoutines().Start(RunWhenFree(screen, after, std::move(action)), &windows);
  }
};

LoadingWait::~LoadingWait() {
  if (!IsShown()) return;
  // Not within this call, for the whole game may be ending.
  const double now = _screen->windows->engine().Time();
  Screen::WhenFree(_screen, now, [screen = _screen] { screen->Close(); });
}

// --- the screen

template <class Window, class ValueFor>
bool LoadingWait::Open(WindowsManager& windows, bool isPopup, Action onLeft, const ValueFor& valueFor) {
  // What is on top isn't opened again, and wouldn't tell this wait that it closes.
  if (dynamic_cast<Window*>(windows.GetTop())) return false;
  _whileWaiting.Clear();
  _whileNeeded.Clear();
  _screen = std::make_shared<Screen>(Screen{.windows = windows,
                                            .isPopup = isPopup,
                                            .openedAt = windows.engine().Time(),
                                            .isOpened = &WindowsManager::IsOpened<Window>,
                                            .close = &WindowsManager::Close<Window>});
  const auto leave = _whileWaiting.Guard([this, onLeft = std::move(onLeft)] {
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
  return _screen && _screen->IsThere();
}

// --- the answer

void LoadingWait::Succeed(std::function<bool()> open, Action otherwise, float leastSeconds) {
  if (!IsShown() || std::exchange(_screen->isAnswered, true)) return;
  _whileWaiting.Clear();
  const auto say = _whileNeeded.Guard([otherwise = std::move(otherwise)] { Run(otherwise); });
  const auto answer = [screen = _screen, open = std::move(open), say] {
    // A popup goes first: what it covers would stay in sight behind the window that opens over it.
    if (screen->isPopup) screen->Close();
    bool isOpen = false;
    if (open) engine::Guard("LoadingWait.Succeed", [&] { isOpen = open(); });
    if (!screen->isPopup) screen->Close();
    if (!isOpen) say();
  };
  Screen::WhenFree(_screen, _screen->openedAt + leastSeconds, _whileNeeded.Guard(answer));
}

void LoadingWait::Close(Action then) {
  if (!IsShown()) return;
  _whileNeeded.Clear();
  _screen->isAnswered = false;
  Fail(std::move(then));
}

}  // namespace ui
