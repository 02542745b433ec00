// One page of the calendar, as its views are given it.
#pragma once

#include <string>
#include <vector>

#include "base/date_time.h"

namespace daily {

enum class DailyChallengeDayState { Empty = 0, Day = 1 };

struct DailyChallengeCalendarDayData {
  base::DateTime Date;
  float Progress = 0;
  DailyChallengeDayState State = DailyChallengeDayState::Empty;
  bool IgnoreProgressForAnimation = false;  // just solved: it looks unsolved until the star has landed

  bool IsDay() const { return State == DailyChallengeDayState::Day; }
};

struct DailyChallengeCalendarMonthData {
  std::string DateKey;
  base::DateTime Month;                             // its first day
  std::vector<DailyChallengeCalendarDayData> Days;  // empty cells up to the weekday of the 1st, then the days
  bool IsAwardReceived = false;
  bool IsCompletedMonth = false;
  bool IsCompletedAllAvailableDays = false;
  base::DateTime CompletedLevelDate;  // the day just solved, which is selected once

  bool IsCupDue() const { return IsCompletedMonth && !IsAwardReceived; }
  // The cell that is selected when the page is drawn: the day just solved, else the latest unsolved one, else
  // the latest. −1 when all are still to come.
  int ChooseDay(base::DateTime today) const;
};

// By the country, or else by the language; Sunday when neither is known.
base::DayOfWeek FirstDayOfWeek(std::string_view language, std::string_view country);

}  // namespace daily
