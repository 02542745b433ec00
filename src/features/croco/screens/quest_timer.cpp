/*
 * Chooses the date that the countdown runs to, and chooses it again when the quest's state changes
 * or the wait for the next try ends. OnShow() subscribes and makes the first start.
 * RestartCountdown() either starts the countdown or falls back to ManualHide(), which is also its
 * end callback and tells listeners through `Hidden`.
 */
#include "features/croco/screens/quest_timer.h"

#include "features/croco/quest_event.h"
#include "ui/texts/countdown_text.h"

namespace croco {

void CrocoQuestTimer::Describe(engine::Fields& fields) {
  fields("to", _target);
  fields("outlastsWin", _continuesAfterWin);
}

// OnDestroy() isn't called if the timer was never active, for example on a hidden banner. Therefore, the
// subscriptions are stored in `_shownSubscriptions`, whose destructor ends them.
void CrocoQuestTimer::OnShow(CrocoQuestEvent& event) {
  const auto restartCountdown = WhileAlive([this, &event] { RestartCountdown(event); });
  // OnShow() may be called again, and without this each signal would restart the countdown twice.
  _shownSubscriptions.Clear();
  _shownSubscriptions.Listen(event.EventStateChanged, restartCountdown);
  _shownSubscriptions.Listen(event.Progress().NextTryTimerFinished, restartCountdown);
  RestartCountdown(event);
}

void CrocoQuestTimer::RestartCountdown(CrocoQuestEvent& event) {
  auto* countdown = node().Get<ui::Countdown>();
  // A won quest with `outlastsWin` set keeps counting after it has finished. A lost one is over
  // whatever the field says.
  const bool continuesAfterEnd = _continuesAfterWin && event.IsWon();
  const bool isOver = event.IsFinished() && !continuesAfterEnd;
  if (!countdown || isOver) return ManualHide();
  const auto endTime = core::LocalTime::FromUnix(GetEndDate(event));
  countdown->SetUnits("um_croco_timer_", event.Assets().TextKeySuffix());
  countdown->Start([endTime] { return endTime - core::LocalNow(); }, [this] { ManualHide(); });
}

std::uint32_t CrocoQuestTimer::GetEndDate(CrocoQuestEvent& event) const {
  const bool isWaitingForNextTry = event.Progress().IsInNextTryTimeout();
  // With "whatComesNext", a waiting player sees the time to the next try, and otherwise the time
  // to the quest's finish.
  const bool endsAtNextTry =
      _target == CountdownTarget::NextTry || (_target == CountdownTarget::NextChange && isWaitingForNextTry);
  return endsAtNextTry ? event.Progress().NextTryDate() : event.FinishDate();
}

void CrocoQuestTimer::OnHide() {
  _shownSubscriptions.Clear();
  if (auto* countdown = node().Get<ui::Countdown>()) countdown->Stop();
}

void CrocoQuestTimer::ManualHide() {
  if (auto* countdown = node().Get<ui::Countdown>()) countdown->Stop(true);
  Hidden.Invoke();
}

}  // namespace croco
