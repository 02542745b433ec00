// Award times are in seconds since 1970 in local time, not in UTC.
#pragma once

#include <cstdint>

#include "base/date_time.h"

namespace awards {

std::uint64_t UnixTimeNow();
std::uint64_t ToUnixTime(base::DateTime time);
base::DateTime ToDateTimeFromUnix(std::uint64_t seconds);  // returns 1 January 1970 if `seconds` is too large

// --- Currently unused
int GetTime1s(base::DateTime startTime);  // whole seconds since `startTime`

}  // namespace awards
