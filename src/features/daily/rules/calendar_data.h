// The data of one calendar page, which its views show.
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
  // The day was just solved. It looks unsolved until the animated star has arrived.
  bool IgnoreProgressForAnimation = false;

  bool IsDay() const { return State == DailyChallengeDayState::Day; }
};

struct DailyChallengeCalendarMonthData {
  std::string DateKey;
  base::DateTime Month;  // the first day of the month
  // Starts with empty cells, so that the 1st is in the column of its weekday. The days follow.
  std::vector<DailyChallengeCalendarDayData> Days;
  bool IsAwardReceived = false;
  bool IsCompletedMonth = false;
  bool IsCompletedAllAvailableDays = false;
  base::DateTime CompletedLevelDate;  // the day that was just solved; it is selected once

  bool IsCupDue() const { return IsCompletedMonth && !IsAwardReceived; }
  // Returns the index of the cell to select when the page is shown: the day that was just solved, otherwise
  // the latest unsolved day, otherwise the latest day. Days after today are ignored. Returns −1 if there is
  // no such day.
  int ChooseDay(base::DateTime today) const;
};

// Returns the first day of the week in a country or, if `country` is empty, for a language. Returns Sunday if
// both are empty.
base::DayOfWeek FirstDayOfWeek(std::string_view language, std::string_view country);

}  // namespace daily
