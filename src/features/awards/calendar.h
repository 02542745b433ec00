// Opens the calendar of the daily challenge when the player taps a month's cup in the gallery. The daily
// challenge implements this interface and adds it to the service container. Without it, the tap does nothing.
#pragma once

#include "base/date_time.h"

namespace awards {

class ICalendar {
 public:
  virtual ~ICalendar() = default;
  // Called after the gallery has closed. Analytics receives "awards" as the place from which the calendar was
  // opened.
  virtual void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) = 0;
};

}  // namespace awards
