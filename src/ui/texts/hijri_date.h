// Converts dates to the Islamic (Hijri) calendar, in its arithmetic version: months alternate between 30 and
// 29 days, and 11 out of 30 years have an extra day at the end.
#pragma once

#include <algorithm>

#include "base/date_time.h"

namespace ui {

struct HijriDate {
  int Year = 0;
  int Month = 0;
  int Day = 0;

  bool operator==(const HijriDate&) const = default;
};

inline HijriDate ToHijri(base::DateTime date) {
  constexpr int DaysBeforeEpoch = 227'013;  // from 1 January 0001 to 18 July 622
  const int days = static_cast<int>(date.Ticks() / base::TimeSpan::FromDays(1).ticks) - DaysBeforeEpoch;
  // The calendar repeats every 30 years, which have 10,631 days. Months have 29.5 days on average.
  const int year = (30 * days + 10'646) / 10'631;
  const int dayOfYear = days - (354 * (year - 1) + (11 * year + 3) / 30);
  const int month = std::min(2 * dayOfYear / 59 + 1, 12);
  return {year, month, dayOfYear - (59 * (month - 1) + 1) / 2 + 1};
}

}  // namespace ui
