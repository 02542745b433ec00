// Calculates when the rounds of a repeating event begin and end, such as a weekly tournament. Each round has
// its own number.
//
//   constexpr Rounds Weekly{.interval = 7 * Day, .duration = 6 * Day};
//   if (const Round round = Weekly.FindRound(call.Seconds()); round.Contains(call.Seconds())) …
#pragma once

#include <cstdint>

namespace servers {

inline constexpr std::int64_t Minute = 60;
inline constexpr std::int64_t Hour = 60 * Minute;
inline constexpr std::int64_t Day = 24 * Hour;

struct Round {
  int number = 0;
  std::int64_t start = 0;  // Unix seconds
  std::int64_t end = 0;    // the first second after the round

  constexpr bool Contains(std::int64_t time) const { return start <= time && time < end; }
};

struct Rounds {
  std::int64_t interval;
  std::int64_t duration = interval;
  // Start of round 0 in Unix seconds. The default is the first Monday of 1970, 0:00 UTC.
  std::int64_t firstStart = 4 * Day;

  constexpr Round GetRound(int number) const {
    return {number, firstStart + number * interval, firstStart + number * interval + duration};
  }
  // Returns the latest round that started at or before `time`. It may already be over.
  constexpr Round FindRound(std::int64_t time) const {
    return GetRound(static_cast<int>((time - firstStart) / interval - ((time - firstStart) % interval < 0)));
  }
};

}  // namespace servers
