// Shows a loading screen until an answer comes, then opens what was waited for or says why it can't.
//
//   if (!_loading.Show(windows)) return;
//   _loading.Listen(download.Done, [this] { _loading.Succeed([this] { return OpenScreen(); }); });
//   _loading.Listen(download.Failed, [this] { _loading.Fail([this] { ShowAlert(); }); });
//   download.Start();
//
// Only the first answer counts, and none once the player has gone back. One that comes while the screen is
// still coming in is taken up afterwards, because no window can be closed earlier.
#pragma once

#include "base/scope.h"
#include "ui/views/loading_screens.h"

namespace ui {

class LoadingWait {
 public:
  LoadingWait() = default;
  ~LoadingWait();  // closes the screen; nothing is opened or said any more

  // `onLeft`, like the data's OnClose, runs when the screen closes without an answer. False when it can't be
  // opened, or when somebody waits behind such a screen already.
  bool Show(WindowsManager& windows, Action onLeft = {}, bool isPopup = false);
  bool Show(WindowsManager& windows, VardLoadingScreenData data);
  bool IsShown() const;

  // Both end with the first answer, or when the screen closes.
  template <class Signal, class Handler>
  void Listen(Signal& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _whileWaiting.Listen(signal, std::move(handler), caller);
  }
  void Own(base::Subscription subscription) { _whileWaiting.Own(std::move(subscription)); }

  // `open` tells whether it has opened anything. If not, `otherwise` runs once the player is back where they
  // came from. The screen stays for `leastSeconds`: one that only flashes looks like a fault.
  void Succeed(std::function<bool()> open, Action otherwise = {}, float leastSeconds = 0);
  void Fail(Action say, float leastSeconds = 0) { Succeed({}, std::move(say), leastSeconds); }
  // Nobody needs the answer any more, not even one that has come.
  void Close(Action then = {});

 private:
  struct Screen;

  template <class Window, class ValueFor>
  bool Open(WindowsManager& windows, bool isPopup, Action onLeft, const ValueFor& valueFor);

  std::shared_ptr<Screen> _screen;  // the latest
  base::Scope _whileWaiting;
  base::Scope _whileNeeded;  // the answer
};

}  // namespace ui
