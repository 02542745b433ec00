// Shows in the calendar what the player has just won: first a star flies to the solved day, then the cups of
// completed months appear in windows of their own.
#pragma once

#include "features/daily/daily_challenge_context.h"
#include "features/daily/screens/calendar/calendar_months.h"
#include "features/daily/screens/calendar/star_flight.h"
#include "ui/windows/window_view_controller.h"

namespace daily {

class CalendarCelebration {
 public:
  CalendarCelebration(DailyChallengeContext& context, DailyChallengeController& challenge,
                      ui::AbstractWindowViewController& calendarWindow, CalendarMonths& months,
                      StarFlight& starFlight, CupToast& toast)
      : _context(context),
        _challenge(challenge),
        _window(calendarWindow),
        _months(months),
        _starFlight(starFlight),
        _toast(toast) {}

  struct SolvedDay {
    base::DateTime Date;
    std::optional<Corners> StarCorners;  // if empty, the day's star appears without flying
  };
  // Calls `enableInput` at the end, and also before it opens a cup's window.
  void Play(const std::optional<SolvedDay>& solvedDay, ui::Action enableInput);
  void Stop();

 private:
  using Month = CalendarMonths::Month;

  engine::Routine CelebrateWins(std::optional<SolvedDay> solvedDay, ui::Action enableInput);
  engine::Routine FlyStarToDay(SolvedDay solvedDay);
  [[nodiscard]] base::Subscription FinishStarFlightWhenPressed();
  void SetDaySelectionDuringStarFlight(bool isAllowed);
  engine::Routine MoveToMonthWithNewCup(int index);
  engine::Routine ShowCupAward(ui::Action enableInput);
  void OpenCupWindow(const base::Ref<Month>& month);

  DailyChallengeContext& _context;
  DailyChallengeController& _challenge;
  ui::AbstractWindowViewController& _window;
  CalendarMonths& _months;
  StarFlight& _starFlight;
  CupToast& _toast;
  base::Subscription _orientationLock;  // locks the screen orientation during the celebration
};

}  // namespace daily
