/*
 * Decides how an ended event leaves the menu: with a result popup, silently, or not yet.
 * GetNextStep() only makes the decision, while IsNeedToShowPopup() also carries out the steps that
 * need no popup. ShowPopup() repeats the check, because the event may have changed since the popup
 * was requested.
 */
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
enum class NextStep { Wait, ShowPopup, FinishEvent, SelectNextEvent };

NextStep GetNextStep(const LiveOpsEvent& event) {
  const bool isAlreadyFinished = event.IsCustomValue(LiveOpsEventProgress::Finished);
  if (!event.IsEventInitialized() || isAlreadyFinished) return NextStep::SelectNextEvent;
  // Relies on the order of the enum: the states of an ended event must have higher values than
  // Started.
  const bool hasEnded = event.State() > LiveOpsEventState::Started;
  if (!hasEnded) return NextStep::Wait;
  const bool isMissed = event.State() == LiveOpsEventState::Missed;
  const bool arePacksReady = event.CanShowFullUi();  // the popup needs them
  // A won or lost event waits for its packs, so that its result can still be announced. A missed
  // one has no result worth waiting for.
  if (!arePacksReady) return isMissed ? NextStep::FinishEvent : NextStep::Wait;
  const bool hasPlayerSeenEvent = !isMissed || event.IsCustomValue(LiveOpsEventProgress::BannerShown);
  return hasPlayerSeenEvent && !IsPastUiFinishTime(event) ? NextStep::ShowPopup : NextStep::FinishEvent;
}
}  // namespace

bool LiveOpsStartScreenPopupProvider::IsNeedToShowPopup() {
  const auto event = _controller.CurrentEvent();
  if (_isFinishPopupShown || !event) return false;
  const NextStep nextStep = GetNextStep(*event);
  if (nextStep == NextStep::FinishEvent) _controller.SetEventFinished(event->Id());
  if (nextStep == NextStep::FinishEvent || nextStep == NextStep::SelectNextEvent)
    SelectNextEvent(_controller);
  return nextStep == NextStep::ShowPopup;
}

bool LiveOpsStartScreenPopupProvider::ShowPopup(ui::Action closeCallback) {
  if (!IsNeedToShowPopup()) return false;
  const auto event = _controller.CurrentEvent();
  const EventFinishStatus status = ToFinishStatus(event->State());
  ui::Run(_onOpenPopup);
  // Set before the popup opens, so that nested calls of IsNeedToShowPopup() return false.
  _isFinishPopupShown = true;
  const auto continueWithMenu = [self = shared_from_this(), closeCallback = std::move(closeCallback)] {
    // Cleared before the handler runs, because the handler may subscribe the banner, which is
    // refused while the flag is set.
    self->_isFinishPopupShown = false;
    if (self->_onPopupClosed) self->_onPopupClosed(closeCallback);
  };
  // If the pack doesn't contain the popup, finish the event without it, because an unfinished event prevents
  // others from starting.
  const auto* popup = _controller.WindowsManager().Open<EventFinishedPopUpVc>(
      EventFinishedPopUpSettings{status, event->EventType(), continueWithMenu}, ui::AsPopup);
  if (popup) return true;
  _controller.SetEventFinished(event->Id());
  // Takes the same path as a closed popup, so the banner is replaced and the menu's callback runs.
  continueWithMenu();
  return false;
}

}  // namespace seasons
