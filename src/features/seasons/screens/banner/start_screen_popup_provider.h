// Decides whether the finish popup of the current event is due on the menu, and opens it. An event whose end
// nobody is to see is finished without one.
#pragma once

#include <functional>
#include <memory>

#include "features/seasons/live_ops_controller.h"
#include "ui/windows/window.h"

namespace seasons {

// The open popup keeps it, for that may outlast the menu.
class LiveOpsStartScreenPopupProvider : public std::enable_shared_from_this<LiveOpsStartScreenPopupProvider> {
 public:
  // `onClosedPopup` is handed what tells the caller of ShowPopup.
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

// Whether the two days are over for which an ended event is still shown.
bool IsPastUiFinishTime(const LiveOpsEvent& event);

}  // namespace seasons
