// What the calendar plays before it takes input.
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/screens/calendar/calendar_window.h"
#include "features/daily/screens/cup_window.h"
#include "ui/windows/windows_manager.h"

namespace daily {

engine::Routine DailyChallengeCalendarWindow::Celebrate(std::optional<base::DateTime> solvedDay,
                                                        ui::Action takeInput) {
  _heldForCelebration = _context->Controller.DisableAutorotation();
  if (solvedDay) co_await FlyStar(*solvedDay);
  co_await engine::EndOfFrame();

  auto due = std::exchange(_context->Calendar.MonthIndicesForAnimation, {});
  const bool hasCups = !due.empty();
  for (; !due.empty(); due.pop_back()) {  // the newest first
    while (Manager().GetTop() != this) co_await engine::NextFrame();
    Unsubscribe();
    if (_page != due.back()) MoveToCurrentSlide(due.back());
    while (_parts.pager->IsMoving()) co_await engine::NextFrame();
    co_await HandOutCup(_page, takeInput);
  }
  // An earlier month that has its cup offers only solved days to play. The present one stays in view.
  if (hasCups && _page != _context->Calendar.CountMonths() - 1) {
    _context->Calendar.ResetCalendarSelectedMonth();
    MoveToCurrentSlide(_context->Calendar.OpeningMonthIndex);
  }
  if (Manager().GetTop() == this) ui::Run(takeInput);
  _heldForCelebration = {};
}

engine::Routine DailyChallengeCalendarWindow::FlyStar(base::DateTime date) {
  if (_settings.StarCorners) {
    engine::LayoutNow(node());
    std::function<Corners()> findDay = [this, date] {
      return GetCurrentMonth() ? GetCurrentMonth()->GetDayCorners(date) : Corners();
    };
    TakeOnlyDays(true);
    // A press on anything else ends the flight, and is obeyed when the finger lifts.
    const base::Subscription presses = engine().GetInput().Pressed.Subscribe([this] {
      engine().Post(WhileAlive([this] {
        for (const engine::Pointer* pointer : engine().GetInput().Pointers())
          if (pointer->pressed && !pointer->pressed->IsInside(_parts.pager->node())) _parts.flight->Finish();
      }));
    });
    co_await _parts.flight->Fly(*std::exchange(_settings.StarCorners, std::nullopt), date, findDay);
    TakeOnlyDays(false);
  }
  if (Month* month = GetCurrentMonth()) month->UpdateDayStateAfterStarAnimation(date);
}

// Nobody listens yet to the other buttons, and the month must stay where the star flies to.
void DailyChallengeCalendarWindow::TakeOnlyDays(bool isOn) {
  node().Get<engine::Canvas>()->SetTakesInput(isOn);
  _parts.pager->canSwipe = !isOn;
}

engine::Routine DailyChallengeCalendarWindow::HandOutCup(int index, ui::Action takeInput) {
  const base::Ref<Month> view = MonthAt(index);
  if (!view || !view->Data().IsCupDue()) co_return;
  const base::DateTime month = view->Data().Month;
  _parts.toast->Forbid();
  _context->Sounds.PlaySound(DailyChallengeSoundType::CalendarMonthAnimation);
  co_await view->CupAnimation();

  // The manager opens a popup over a window whose own opening has ended.
  ui::Run(takeInput);
  Unsubscribe();
  _context->Progress.UpdateAwardStateForMonth(month, true);
  DailyChallengeAnalytics::DailyChallengeCupGot(_context->Progress.GetCompletedCupsCount(), month,
                                                _context->AppStateSender.UserLevel());
  const auto giveBack = [view] {
    if (view) view->EnableCupAfterCupAnimation();
  };
  Manager().Open<DailyChallengeCupWindow>(
      DailyChallengeCupWindowSettings{month, DailyChallengeUiUtils::GetRectCorners(view->CupImage().node()),
                                      [view] { view->DisableCupForCupAnimation(); }, giveBack},
      /*isPopup*/ true);
  while (Manager().IsOpened<DailyChallengeCupWindow>()) co_await engine::NextFrame();
}

}  // namespace daily
