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

  bool IsNeedToShowPopup();
  bool ShowPopup(ui::Action closeCallback);

  base::Signal<> RequestToShowPopup;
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

}  // namespace seasons
