// Seasonal events use the device's local time, stored as a number with the digits yyyyMMddHHmmss.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "core/schedule/moments.h"

namespace seasons {

// How long an event's screens stay available after the event has ended.
inline constexpr base::TimeSpan UiGracePeriod = base::TimeSpan::FromDays(2);

namespace LiveOpsTimeManager {
inline core::LocalTime Now() {
  return core::LocalNow();
}
std::int64_t ToLiveOpsLong(core::LocalTime time);
std::optional<core::LocalTime> TryFromLiveopsLong(std::int64_t packedTime);
// Returns the current time if `packedTime` is invalid, such as 0.
core::LocalTime FromLiveopsLong(std::int64_t packedTime);
int GetTime1s(core::LocalTime start);  // whole seconds since `start`, at least 0
}  // namespace LiveOpsTimeManager

// Parses the version of a pack, which is a UTC time in exactly this form: "yyyy-MM-ddTHH:mm:ssZ".
std::optional<base::DateTime> ParseVersion(std::string_view version);
// Returns 1 if the new version is later, −1 if it is earlier, and 0 if they are equal. An empty version is
// the earliest. Throws std::invalid_argument for invalid versions.
int TimeVersionCompare(std::string_view versionOld, std::string_view versionNew);

}  // namespace seasons
