// Opens the calendar when the player taps the cup of a month in the gallery. The daily challenge implements
// this interface and adds it to the service container. Without it, the tap does nothing.
#pragma once

#include "base/date_time.h"

namespace awards {

class ICalendar {
 public:
  virtual ~ICalendar() = default;
  // Called after the gallery has been closed. Analytics reports the calendar as opened from `awards`.
  virtual void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) = 0;
};

}  // namespace awards
