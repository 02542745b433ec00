// Dates as decimal text that counts ticks of 100 ns since the beginning of the year 1601 in UTC.
#pragma once

#include <string>
#include <string_view>

#include "base/date_time.h"

namespace base {

// If the kind of the date is unspecified, the first function treats it as UTC and the second as local time.
std::string ToFileTimeUtcString(DateTime date);
std::string ToFileTimeString(DateTime date);

// Returns `byDefault` for an empty text. Also returns it, and logs an error, for a number outside the
// calendar. Text that isn't a 64-bit whole number counts as 0, which is the beginning of 1601.
DateTime GetDateTimeFromFileUtc(std::string_view text, DateTime byDefault = {});
DateTime FromFileTimeString(std::string_view text, DateTime byDefault = {});  // returns local time

}  // namespace base
