// The DailyChallengeCalendarWindow functions that show new stars and cups after a win.
#include <ranges>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/screens/calendar/calendar_window.h"
#include "features/daily/screens/cup_window.h"
#include "ui/windows/windows_manager.h"

namespace daily {

engine::Routine DailyChallengeCalendarWindow::CelebrateWins(std::optional<base::DateTime> solvedDay,
                                                            ui::Action enableInput) {
  _celebrationOrientationLock = _context->Controller.DisableAutorotation();
  if (solvedDay) co_await FlyStarToDay(*solvedDay);
  co_await engine::EndOfFrame();

  const std::vector<int> monthsWithNewCup = _context->Calendar.MonthIndicesForAnimation;
  _context->Calendar.MonthIndicesForAnimation.clear();
  const bool hasCups = !monthsWithNewCup.empty();
  for (const int monthIndex : std::views::reverse(monthsWithNewCup)) {  // the newest month first
    while (Manager().GetTop() != this) co_await engine::NextFrame();
    Unsubscribe();
    if (_pageIndex != monthIndex) MoveToCurrentSlide(monthIndex);
    while (_parts.pager->IsMoving()) co_await engine::NextFrame();
    co_await ShowCupAward(_pageIndex, enableInput);
  }
  // After a cup for an earlier month, move to the newest month with unsolved days.
  if (hasCups && _pageIndex != _context->Calendar.CountMonths() - 1) {
    _context->Calendar.ResetCalendarSelectedMonth();
    MoveToCurrentSlide(_context->Calendar.OpeningMonthIndex);
  }
  if (Manager().GetTop() == this) ui::Run(enableInput);
  _celebrationOrientationLock = {};
}

engine::Routine DailyChallengeCalendarWindow::FlyStarToDay(base::DateTime date) {
  if (_settings.StarCorners) {
    engine::LayoutNow(node());
    std::function<Corners()> findDay = [this, date] {
      return GetCurrentMonth() ? GetCurrentMonth()->GetDayCorners(date) : Corners();
    };
    constexpr bool IsLimited = true, IsUnlimited = false;
    LimitInputToDays(IsLimited);
    // End the animation if the player presses a button. Do this in the next frame, so that the button still
    // reacts to the tap.
    const base::Subscription pressSubscription = engine().GetInput().Pressed.Subscribe(
        [this] { engine().Post(WhileAlive([this] { FinishStarFlightIfPressedOutsideMonths(); })); });
    const Corners starCorners = *_settings.StarCorners;
    _settings.StarCorners.reset();
    co_await _parts.starFlight->Fly(starCorners, date, findDay);
    LimitInputToDays(IsUnlimited);
  }
  if (Month* month = GetCurrentMonth()) month->UpdateDayStateAfterStarAnimation(date);
}

void DailyChallengeCalendarWindow::FinishStarFlightIfPressedOutsideMonths() {
  for (const engine::Pointer* pointer : engine().GetInput().Pointers())
    if (pointer->pressed && !pointer->pressed->IsInside(_parts.pager->node())) _parts.starFlight->Finish();
}

// While the star flies to a day, the player can select days, but not move to another month or press other
// buttons.
void DailyChallengeCalendarWindow::LimitInputToDays(bool isLimited) {
  node().Get<engine::Canvas>()->SetTakesInput(isLimited);
  _parts.pager->canSwipe = !isLimited;
}

engine::Routine DailyChallengeCalendarWindow::ShowCupAward(int index, ui::Action enableInput) {
  const base::Ref<Month> view = FindMonthPage(index);
  if (!view || !view->Data().HasUnclaimedCup()) co_return;
  const base::DateTime month = view->Data().Month;
  _parts.toast->BlockNewToasts();
  _context->Sounds.PlaySound(DailyChallengeSoundType::CalendarMonthAnimation);
  co_await view->CupAnimation();

  // Finish opening the calendar, because no popup can open before that.
  ui::Run(enableInput);
  Unsubscribe();
  constexpr bool isReceived = true;
  _context->Progress.UpdateAwardStateForMonth(month, isReceived);
  DailyChallengeAnalytics::DailyChallengeCupGot(_context->Progress.GetCompletedCupsCount(), month,
                                                _context->AppStateSender.UserLevel());
  OpenCupWindow(view);
  while (Manager().IsOpened<DailyChallengeCupWindow>()) co_await engine::NextFrame();
}

void DailyChallengeCalendarWindow::OpenCupWindow(const base::Ref<Month>& view) {
  constexpr bool isPopup = true;
  const auto showCupAgain = [view] {
    if (view) view->EnableCupAfterCupAnimation();
  };
  Manager().Open<DailyChallengeCupWindow>(
      DailyChallengeCupWindowSettings{
          .Month = view->Data().Month,
          .CupRectCorners = DailyChallengeUiUtils::GetRectCorners(view->CupImage().node()),
          .OnHideCup = [view] { view->DisableCupForCupAnimation(); },
          .OnCloseWindow = showCupAgain},
      isPopup);
}

}  // namespace daily
