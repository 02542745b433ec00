// The data that one page of the daily challenge's calendar shows: a month and its days.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"

namespace daily {

enum class DailyChallengeDayState { Empty = 0, Day = 1 };

struct DailyChallengeCalendarDayData {
  base::DateTime Date;
  float Progress = 0;
  DailyChallengeDayState State = DailyChallengeDayState::Empty;
  // True if the day was just solved. It looks unsolved until a flying star has reached it.
  bool IgnoreProgressForAnimation = false;

  bool HasDate() const { return State == DailyChallengeDayState::Day; }
};

struct DailyChallengeCalendarMonthData {
  std::string DateKey;
  base::DateTime Month;  // the first day of the month
  // Empty cells up to the weekday of the first day, then the days.
  std::vector<DailyChallengeCalendarDayData> Days;
  bool IsAwardReceived = false;
  bool IsCompletedMonth = false;
  bool IsCompletedAllAvailableDays = false;
  // The day that was just solved. It is selected when the page is shown.
  base::DateTime CompletedLevelDate;

  bool HasUnclaimedCup() const { return IsCompletedMonth && !IsAwardReceived; }
  // Returns the index of the day to select when the page is shown: the one that was just solved, otherwise
  // the latest unsolved day, otherwise the latest day. Returns std::nullopt if all days are in the future.
  std::optional<std::size_t> FindDayToSelect(base::DateTime today) const;
};

}  // namespace daily
