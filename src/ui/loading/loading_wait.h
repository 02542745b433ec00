// Shows a loading screen until a result arrives, and then opens the requested window or shows an error.
//
//   if (!_loading.Show(windows)) return;
//   _loading.Listen(download.Done, [this] { _loading.Succeed([this] { return OpenScreen(); }); });
//   _loading.Listen(download.Failed, [this] { _loading.Fail([this] { ShowAlert(); }); });
//   download.Start();
//
// Only the first result counts, and results are ignored once the player has gone back.
#pragma once

#include "base/scope.h"
#include "ui/loading/loading_screens.h"

namespace ui {

class LoadingWait {
 public:
  LoadingWait() = default;
  ~LoadingWait();  // closes the screen; no more callbacks are called

  // Opens the loading screen. Returns false if that isn't possible or if one is already on top. If the screen
  // closes before there is a result, `onCancelled` or `data.OnClose` is called.
  bool Show(WindowsManager& windows, Action onCancelled = {}, bool isPopup = false);
  bool Show(WindowsManager& windows, VardLoadingScreenData data);
  bool IsShown() const;

  // Adds a subscription that ends when Succeed or Fail is called, or when the loading screen closes.
  template <class Signal, class Handler>
  void Listen(Signal& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _waitingScope.Listen(signal, std::move(handler), caller);
  }
  void Own(base::Subscription subscription) { _waitingScope.Own(std::move(subscription)); }

  // Replaces the loading screen with the window that `openWindow` opens. If this returns false, closes the
  // loading screen and calls `onNotOpened`. The loading screen stays for at least `minimumSeconds`, so that
  // it doesn't just flash.
  void Succeed(std::function<bool()> openWindow, Action onNotOpened = {}, float minimumSeconds = 0);
  void Fail(Action showError, float minimumSeconds = 0) { Succeed({}, std::move(showError), minimumSeconds); }
  // Closes the loading screen and ignores a result that hasn't been handled yet.
  void Close(Action onClosed = {});

 private:
  struct Screen;

  template <class LoadingWindow, class ParameterMaker>
  bool Open(WindowsManager& windows, bool isPopup, Action onCancelled, const ParameterMaker& makeParameter);

  std::shared_ptr<Screen> _screen;  // the last loading screen
  base::Scope _waitingScope;
  base::Scope _pendingResultScope;  // clearing it cancels a result that hasn't been handled yet
};

}  // namespace ui
