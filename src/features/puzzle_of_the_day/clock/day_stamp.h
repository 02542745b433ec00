// A day is the Unix second at which it starts in UTC. That number also seeds all that is drawn for the day.
#pragma once

#include <cstdint>

#include "base/time_utils.h"

namespace puzzle_of_the_day {

inline std::int64_t DayStamp(base::DateTime utc) {
  return base::ConvertToTimestamp(utc.Date());
}

// Seeds wrap in 32 bits.
constexpr std::int32_t SeedOf(std::int64_t number) {
  return static_cast<std::int32_t>(number);
}

}  // namespace puzzle_of_the_day
