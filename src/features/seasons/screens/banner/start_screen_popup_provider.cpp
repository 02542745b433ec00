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

void SelectNextEvent(LiveOpsController& controller) {
  controller.UpdateState(EndWhenTimeIsUp);
}

namespace {
// The result popup needs the event's packs. A missed event can also finish without them.
bool IsReadyToFinish(const LiveOpsEvent& event) {
  const bool hasEnded = event.State() > LiveOpsEventState::Started;
  const bool isMissed = event.State() == LiveOpsEventState::Missed;
  return hasEnded && (isMissed || event.CanShowFullUi());
}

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
  if (!IsReadyToFinish(*event)) return false;
  if (CanShowResult(*event)) return true;
  FinishWithoutPopup(event->Id());
  return false;
}

void LiveOpsStartScreenPopupProvider::FinishWithoutPopup(int eventId) {
  _controller.SetEventFinished(eventId);
  SelectNextEvent(_controller);
}

bool LiveOpsStartScreenPopupProvider::ShowPopup(ui::Action closeCallback) {
  if (!IsNeedToShowPopup()) return false;
  const auto event = _controller.CurrentEvent();
  const EventFinishStatus status = ToFinishStatus(event->State());
  ui::Run(_onOpenPopup);
  _isFinishPopupShown = true;
  const auto continueWithMenu = [self = shared_from_this(), closeCallback = std::move(closeCallback)] {
    self->_isFinishPopupShown = false;
    if (self->_onPopupClosed) self->_onPopupClosed(closeCallback);
  };
  // If the pack doesn't contain the popup, finish the event without it, because an unfinished event prevents
  // others from starting.
  const auto* popup = _controller.WindowsManager().Open<EventFinishedPopUpVc>(
      EventFinishedPopUpSettings{status, event->EventType(), continueWithMenu}, ui::AsPopup);
  if (popup) return true;
  _controller.SetEventFinished(event->Id());
  continueWithMenu();
  return false;
}

}  // namespace seasons
