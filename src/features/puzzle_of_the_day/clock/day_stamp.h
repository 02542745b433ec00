// Days are represented by the Unix time at which they start in UTC. This number is also the seed for
// everything that is chosen at random for the day.
#pragma once

#include <cstdint>

#include "base/time_utils.h"

namespace puzzle_of_the_day {

inline std::int64_t DayStamp(base::DateTime utc) {
  return base::ConvertToTimestamp(utc.Date());
}

// Seeds have 32 bits. The upper bits of larger numbers are dropped.
constexpr std::int32_t SeedOf(std::int64_t number) {
  return static_cast<std::int32_t>(number);
}

}  // namespace puzzle_of_the_day
