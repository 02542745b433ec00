// Opens the popup that announces the end of the current event. If none is needed, finishes the event
// immediately.
#pragma once

#include <functional>
#include <memory>

#include "features/seasons/live_ops_controller.h"
#include "ui/windows/window.h"

namespace seasons {

// Must be owned by a shared_ptr, because the popup may outlive the menu.
class LiveOpsStartScreenPopupProvider : public std::enable_shared_from_this<LiveOpsStartScreenPopupProvider> {
 public:
  // `onPopupClosed` receives the `closeCallback` that was passed to ShowPopup, and must call it.
  LiveOpsStartScreenPopupProvider(LiveOpsController& controller, ui::Action onOpenPopup,
                                  std::function<void(ui::Action)> onPopupClosed)
      : _controller(controller),
        _onOpenPopup(std::move(onOpenPopup)),
        _onPopupClosed(std::move(onPopupClosed)) {}

  // Returns true if the popup must be shown now. If the event has ended but needs no popup, finishes it and
  // selects the next one.
  bool IsNeedToShowPopup();
  bool ShowPopup(ui::Action closeCallback);  // returns false if no popup was opened

  base::Signal<> RequestToShowPopup;  // raised by the banner when the popup must be shown
  bool IsFinishPopupShown() const { return _isFinishPopupShown; }
  void ClearShownFlag() { _isFinishPopupShown = false; }

 private:
  LiveOpsController& _controller;
  ui::Action _onOpenPopup;
  std::function<void(ui::Action)> _onPopupClosed;
  bool _isFinishPopupShown = false;
};

// Returns true if the event ended more than two days ago. It is then no longer shown.
bool IsPastUiFinishTime(const LiveOpsEvent& event);

// Call this after the current event has been finished with SetEventFinished().
void SelectNextEvent(LiveOpsController& controller);

}  // namespace seasons
