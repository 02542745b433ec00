// Shows a loading screen until a result arrives, and then opens the requested window or shows an error.
//
//   if (!_loading.Show(windows)) return;
//   _loading.Listen(download.Done, [this] { _loading.Succeed([this] { return OpenScreen(); }); });
//   _loading.Listen(download.Failed, [this] { _loading.Fail([this] { ShowAlert(); }); });
//   download.Start();
//
// Only the first result is used, and none after the player has gone back. A result that arrives during the
// show animation of the loading screen is handled after the animation, because the screen can't be closed
// earlier.
#pragma once

#include "base/scope.h"
#include "ui/views/loading_screens.h"

namespace ui {

class LoadingWait {
 public:
  LoadingWait() = default;
  ~LoadingWait();  // closes the screen; no more callbacks are called

  // `onLeft` or `data.OnClose` is called if the screen closes before there is a result. These functions
  // return false if the screen can't be opened or if such a screen is already on top.
  bool Show(WindowsManager& windows, Action onLeft = {}, bool isPopup = false);
  bool Show(WindowsManager& windows, VardLoadingScreenData data);
  bool IsShown() const;

  // These subscriptions end with the first result, or when the screen closes.
  template <class Signal, class Handler>
  void Listen(Signal& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _whileWaiting.Listen(signal, std::move(handler), caller);
  }
  void Own(base::Subscription subscription) { _whileWaiting.Own(std::move(subscription)); }

  // `open` returns whether it has opened a window. If it hasn't, `otherwise` is called after the loading
  // screen has been told to close. The loading screen stays for at least `leastSeconds`, because a screen
  // that only flashes up looks like an error.
  void Succeed(std::function<bool()> open, Action otherwise = {}, float leastSeconds = 0);
  void Fail(Action showError, float leastSeconds = 0) { Succeed({}, std::move(showError), leastSeconds); }
  // Closes the screen and ignores a result that hasn't been handled yet.
  void Close(Action then = {});

 private:
  struct Screen;

  template <class Window, class ValueFor>
  bool Open(WindowsManager& windows, bool isPopup, Action onLeft, const ValueFor& valueFor);

  std::shared_ptr<Screen> _screen;  // the last loading screen
  base::Scope _whileWaiting;
  base::Scope _whileNeeded;  // used by a result that hasn't been handled yet
};

}  // namespace ui
