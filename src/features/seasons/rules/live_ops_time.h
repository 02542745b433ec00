// The module's clock is the device's local one. It stores a time as the number whose digits read
// yyyyMMddHHmmss: no count of seconds, so differences are taken after decoding.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "core/schedule/moments.h"

namespace seasons {

// For so long after its finish an event's screens can still be reached.
inline constexpr base::TimeSpan UiGracePeriod = base::TimeSpan::FromDays(2);

namespace LiveOpsTimeManager {
inline core::LocalTime Now() {
  return core::LocalNow();
}
std::int64_t ToLiveOpsLong(core::LocalTime time);
std::optional<core::LocalTime> TryFromLiveopsLong(std::int64_t stamp);
core::LocalTime FromLiveopsLong(std::int64_t stamp);  // now for what is no date, as 0
int GetTime1s(core::LocalTime start);                 // whole seconds since
}  // namespace LiveOpsTimeManager

// The version of a pack is a time in UTC, exactly "yyyy-MM-ddTHH:mm:ssZ".
std::optional<base::DateTime> ParseVersion(std::string_view version);
// 1 when the new one is later, -1 when it is earlier. An empty one is the earliest; any other text throws.
int TimeVersionCompare(std::string_view versionOld, std::string_view versionNew);

}  // namespace seasons
