// Converts dates to and from file times. A file time is the number of 100 ns ticks since the beginning of
// 1601 in UTC, written as decimal text.
#pragma once

#include <string>
#include <string_view>

#include "base/date_time.h"

namespace base {

// If the kind of the date is unspecified, ToFileTimeUtcString() treats it as UTC, and ToFileTimeString()
// treats it as local time.
std::string ToFileTimeUtcString(DateTime date);
std::string ToFileTimeString(DateTime date);

// These functions convert a file time to a date. They return `byDefault` if the text is empty or the date is
// out of range, and log an error in the second case. Text that isn't a 64-bit integer is read as 0, which is
// the beginning of 1601.
DateTime GetDateTimeFromFileUtc(std::string_view text, DateTime byDefault = {});
DateTime FromFileTimeString(std::string_view text, DateTime byDefault = {});  // returns local time

}  // namespace base
