// A day is represented by the Unix timestamp of its start in UTC, which is also used as a random seed.
#pragma once

#include <cstdint>

#include "base/time_utils.h"

namespace puzzle_of_the_day {

inline std::int64_t DayTimestamp(base::DateTime utc) {
  return base::ConvertToTimestamp(utc.Date());
}

// Converts a number to a 32-bit seed by dropping its upper bits.
constexpr std::int32_t ToSeed(std::int64_t number) {
  return static_cast<std::int32_t>(number);
}

}  // namespace puzzle_of_the_day
