// Decides whether the main menu has to show the finish popup of the current event, and opens it. If an event
// has ended and needs no popup, it is finished immediately.
#pragma once

#include <functional>
#include <memory>

#include "features/seasons/live_ops_controller.h"
#include "ui/windows/window.h"

namespace seasons {

// The open popup shares the ownership of this object, because it may exist longer than the menu.
class LiveOpsStartScreenPopupProvider : public std::enable_shared_from_this<LiveOpsStartScreenPopupProvider> {
 public:
  // `onClosedPopup` receives the `closeCallback` of ShowPopup and has to call it.
  LiveOpsStartScreenPopupProvider(LiveOpsController& controller, ui::Action onOpenPopup,
                                  std::function<void(ui::Action)> onClosedPopup)
      : _controller(controller),
        _onOpenPopup(std::move(onOpenPopup)),
        _onClosedPopup(std::move(onClosedPopup)) {}

  bool IsNeedToShowPopup();
  bool ShowPopup(ui::Action closeCallback);

  base::Signal<> RequestToShowPopup;
  bool IsFinishPopupShown() const { return _isFinishPopupShown; }
  void ClearShownFlag() { _isFinishPopupShown = false; }

 private:
  LiveOpsController& _controller;
  ui::Action _onOpenPopup;
  std::function<void(ui::Action)> _onClosedPopup;
  bool _isFinishPopupShown = false;
};

// Returns true if the event ended more than two days ago, so that it isn't shown any more.
bool IsPastUiFinishTime(const LiveOpsEvent& event);

}  // namespace seasons
