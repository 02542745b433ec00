// Dates as file times: decimal texts that count ticks of 100 ns since the year 1601 began in UTC.
#pragma once

#include <string>
#include <string_view>

#include "base/date_time.h"

namespace base {

// A date of no kind counts as UTC in the first, as local in the second.
std::string ToFileTimeUtcString(DateTime date);
std::string ToFileTimeString(DateTime date);

// `byDefault` for an empty text and, with a log line, for a number outside the calendar. A text that is no
// number reads as the time 0.
DateTime GetDateTimeFromFileUtc(std::string_view text, DateTime byDefault = {});
DateTime FromFileTimeString(std::string_view text, DateTime byDefault = {});  // as a local date

}  // namespace base
