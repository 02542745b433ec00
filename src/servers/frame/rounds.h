// Things that come round for ever, such as a tournament every week. Which round it is follows from the time
// alone, so nothing is ever out of date, and a round's number makes ids that no earlier one had.
//
//   constexpr Rounds Weekly{.every = 7 * Day, .lasts = 6 * Day};
//   if (const Round round = Weekly.At(call.Seconds()); round.Holds(call.Seconds())) …
#pragma once

#include <algorithm>
#include <cstdint>

namespace servers {

inline constexpr std::int64_t Minute = 60;
inline constexpr std::int64_t Hour = 60 * Minute;
inline constexpr std::int64_t Day = 24 * Hour;

struct Round {
  int number = 0;
  std::int64_t start = 0;  // Unix seconds
  std::int64_t end = 0;    // the first second after it

  constexpr bool Holds(std::int64_t time) const { return start <= time && time < end; }
};

struct Rounds {
  std::int64_t every;
  std::int64_t lasts = every;
  std::int64_t first = 4 * Day;  // when round 0 began: the first Monday of 1970, at midnight UTC

  constexpr Round Number(int number) const {
    return {number, first + number * every, first + number * every + lasts};
  }
  // The last that has begun by then; it may be over.
  constexpr Round At(std::int64_t time) const {
    return Number(static_cast<int>((time - first) / every - ((time - first) % every < 0)));
  }
};

// Of a player's rounds, the latest last, forgets the earliest of a kind until only `most` of it are left.
void KeepLatest(auto& joined, std::ptrdiff_t most, const auto& isOfKind) {
  while (std::ranges::count_if(joined, isOfKind) > most) joined.erase(std::ranges::find_if(joined, isOfKind));
}
// So many may wait for their result: each start under another wrong clock may join one.
inline constexpr std::ptrdiff_t MostWaitingRounds = 50;

}  // namespace servers
