// Opens the daily challenge's calendar when the player taps a month's cup in the awards gallery. Implemented
// by the daily challenge.
#pragma once

#include "base/date_time.h"

namespace awards {

class ICalendar {
 public:
  virtual ~ICalendar() = default;
  // Called after the gallery has closed. Reports "awards" to analytics as the place from which the calendar
  // was opened.
  virtual void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) = 0;
};

}  // namespace awards
