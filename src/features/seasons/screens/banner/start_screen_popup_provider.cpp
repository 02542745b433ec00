#include "features/seasons/screens/banner/start_screen_popup_provider.h"

#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/screens/popups/finish_popup.h"
#include "ui/windows/windows_manager.h"

namespace seasons {
namespace {
EventFinishStatus ToFinishStatus(LiveOpsEventState state) {
  if (state == LiveOpsEventState::Won) return EventFinishStatus::All;
  if (state == LiveOpsEventState::Lost) return EventFinishStatus::Partially;
  return EventFinishStatus::Nothing;
}
}  // namespace

bool IsPastUiFinishTime(const LiveOpsEvent& event) {
  return LiveOpsTimeManager::Now() >
         LiveOpsController::GetUiFinishTime(event.Progress(), event.Config().duration);
}

namespace {
bool CanShowResult(const LiveOpsEvent& event) {
  if (!event.CanShowFullUi() || IsPastUiFinishTime(event)) return false;
  const bool isMissed = event.State() == LiveOpsEventState::Missed;
  return !isMissed || event.IsCustomValue(LiveOpsEventProgress::BannerShown);
}
}  // namespace

bool LiveOpsStartScreenPopupProvider::IsNeedToShowPopup() {
  const auto event = _controller.CurrentEvent();
  if (_isFinishPopupShown || !event) return false;
  const bool isAlreadyFinished = event->IsCustomValue(LiveOpsEventProgress::Finished);
  if (!event->IsEventInitialized() || isAlreadyFinished) {
    _controller.UpdateState(EndWhenTimeIsUp);
    return false;
  }
  const bool hasEnded = event->State() > LiveOpsEventState::Started;
  const bool isMissed = event->State() == LiveOpsEventState::Missed;
  const bool waitsForPacks = !event->CanShowFullUi() && !isMissed;
  if (!hasEnded || waitsForPacks) return false;
  if (CanShowResult(*event)) return true;
  _controller.SetEventFinished(event->Id());
  _controller.UpdateState(EndWhenTimeIsUp);  // selects the next event
  return false;
}

bool LiveOpsStartScreenPopupProvider::ShowPopup(ui::Action closeCallback) {
  if (!IsNeedToShowPopup()) return false;
  const auto event = _controller.CurrentEvent();
  const EventFinishStatus status = ToFinishStatus(event->State());
  ui::Run(_onOpenPopup);
  _isFinishPopupShown = true;
  const auto onClosed = [self = shared_from_this(), closeCallback = std::move(closeCallback)] {
    self->_isFinishPopupShown = false;
    if (self->_onPopupClosed) self->_onPopupClosed(closeCallback);
  };
  // If the pack doesn't contain the popup, finish the event without it, because an unfinished event prevents
  // others from starting.
  const auto* popup = _controller.WindowsManager().Open<EventFinishedPopUpVc>(
      EventFinishedPopUpSettings{status, event->EventType(), onClosed}, AsPopup);
  if (!popup) {
    _controller.SetEventFinished(event->Id());
    onClosed();
    return false;
  }
  return true;
}

}  // namespace seasons
