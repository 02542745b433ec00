// Calculates the rounds of an event that repeats forever, such as a weekly tournament. The current round
// depends only on the time, so no list of dates is needed. Each round has a new number, which is part of the
// ids of its awards.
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
  std::int64_t end = 0;    // the first second after the round

  constexpr bool Holds(std::int64_t time) const { return start <= time && time < end; }
};

struct Rounds {
  std::int64_t every;
  std::int64_t lasts = every;
  // When round 0 starts. By default, this is the first Monday of 1970 at midnight UTC.
  std::int64_t first = 4 * Day;

  constexpr Round Number(int number) const {
    return {number, first + number * every, first + number * every + lasts};
  }
  // Returns the latest round that has started at or before `time`. It may already be over.
  constexpr Round At(std::int64_t time) const {
    return Number(static_cast<int>((time - first) / every - ((time - first) % every < 0)));
  }
};

// Removes the oldest rounds of one kind, until at most `most` of them remain. `isOfKind` returns whether a
// round is of this kind. In `joined`, the oldest round must come first.
void KeepLatest(auto& joined, std::ptrdiff_t most, const auto& isOfKind) {
  while (std::ranges::count_if(joined, isOfKind) > most) joined.erase(std::ranges::find_if(joined, isOfKind));
}
// The maximum number of joined rounds whose results haven't been sent yet. There can be several, because a
// player whose clock is wrong may join a different round each time the game starts.
inline constexpr std::ptrdiff_t MostWaitingRounds = 50;

}  // namespace servers
