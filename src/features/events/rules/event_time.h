// The clock of most live events. Times are in seconds since 1970 in the device's local time.
#pragma once

#include "core/schedule/moments.h"

namespace events {

// An event is removed this many seconds after its finish time, even if the player hasn't seen its end.
inline constexpr std::uint32_t TerminationAfter = 48 * 60 * 60;

inline std::uint32_t LocalUnixTime() {
  return static_cast<std::uint32_t>(core::LocalNow().ToUnix());
}

}  // namespace events
