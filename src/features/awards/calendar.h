// Where a tap on a month's cup leads. The daily challenge binds itself under this interface; until it does,
// the tap leads nowhere.
#pragma once

#include "base/date_time.h"

namespace awards {

class ICalendar {
 public:
  virtual ~ICalendar() = default;
  // With the placement `awards`. The gallery has been closed by then.
  virtual void OpenCalendarFromAwards(base::DateTime firstDayOfMonth) = 0;
};

}  // namespace awards
