#include "features/croco/screens/quest_timer.h"

#include "features/croco/quest_event.h"
#include "ui/texts/countdown_text.h"

namespace croco {

void CrocoQuestTimer::Describe(engine::Fields& fields) {
  fields("to", _countsTo);
  fields("outlastsWin", _outlastsWin);
}

// If a timer on a hidden banner is destroyed before it was ever active, OnDestroy() isn't called. The
// destructor of `_shown` then ends the subscriptions.
void CrocoQuestTimer::OnShow(CrocoQuestEvent& event) {
  const auto arm = WhileAlive([this, &event] { Arm(event); });
  _shown.Clear();
  _shown.Listen(event.EventStateChanged, arm);
  _shown.Listen(event.Progress().NextTryTimerFinished, arm);
  Arm(event);
}

void CrocoQuestTimer::Arm(CrocoQuestEvent& event) {
  auto* countdown = node().Get<ui::Countdown>();
  if (!countdown || (event.IsFinished() && !(_outlastsWin && event.IsWon()))) return ManualHide();
  const bool isToNextTry = _countsTo == CountsTo::NextTry ||
                           (_countsTo == CountsTo::WhatComesNext && event.Progress().IsInNextTryTimeout());
  const auto end =
      core::LocalTime::FromUnix(isToNextTry ? event.Progress().NextTryDate() : event.FinishDate());
  countdown->SetUnits("um_croco_timer_", event.Assets().TextsType());
  countdown->Start([end] { return end - core::LocalNow(); }, [this] { ManualHide(); });
}

void CrocoQuestTimer::OnHide() {
  _shown.Clear();
  if (auto* countdown = node().Get<ui::Countdown>()) countdown->Stop();
}

void CrocoQuestTimer::ManualHide() {
  if (auto* countdown = node().Get<ui::Countdown>()) countdown->Stop(true);
  Hidden.Invoke();
}

}  // namespace croco
