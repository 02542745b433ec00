// Turns the month store into the pages of the calendar, from the first month to the present one, and decides
// where it opens and what it has to celebrate.
#pragma once

#include <memory>

#include "base/scope.h"
#include "features/daily/rules/calendar_data.h"
#include "features/daily/rules/data_controller.h"

namespace daily {

class DailyChallengeCalendarDataController {
 public:
  using Page = std::shared_ptr<DailyChallengeCalendarMonthData>;  // a view may show it a little longer

  DailyChallengeCalendarDataController(DailyChallengeDataController& data, base::DayOfWeek firstDayOfWeek);

  const std::vector<Page>& GetMonthsData() const { return _months; }
  const Page& GetMonthByIndex(int index) const { return _months.at(static_cast<std::size_t>(index)); }
  int CountMonths() const { return static_cast<int>(_months.size()); }
  int GetCompletedDaysForMonth(base::DateTime date) const { return _data.GetCompletedDaysForMonth(date); }
  base::DayOfWeek GetFirstDayOfWeek() const { return _firstDayOfWeek; }
  static std::vector<base::DateTime> MonthsBetween(base::DateTime first, base::DateTime second);

  int OpeningMonthIndex = 0;                  // always that of a page; the window moves it too
  std::vector<int> MonthIndicesForAnimation;  // pages whose cups are due
  bool IsLevelCompleted = false;              // of the last change of progress
  base::DateTime CurrentLevelDate;
  base::Signal<> CalendarDataChanged;

  // Forgets the level just played, and opens on the newest month that has a day to play.
  void ResetCalendarSelectedMonth();
  void SetCalendarSelectedMonth(base::DateTime month);  // and hands out no cup
  void OnDateChanged();                                 // also for a new theme and for imported data

 private:
  void UpdateAllData();
  void UpdateCurrentMonth(base::DateTime date);
  void UpdateSelectedMonth(base::DateTime date);
  void ListDueCups();
  void ShowAllStars();
  int IndexOf(base::DateTime date) const;  // the last page's when it has none

  DailyChallengeDataController& _data;
  base::DayOfWeek _firstDayOfWeek;
  std::vector<Page> _months;
  base::Scope _scope;
};

}  // namespace daily
