// The earlier rounds of a tournament or race that a service remembers for each player. The player's scores in
// the last few rounds determine how strong the next opponents are.
#pragma once

#include <algorithm>
#include <cstddef>
#include <span>

namespace servers {

// How many earlier rounds determine the strength of the opponents.
inline constexpr int RecentRounds = 4;
// How many rounds a service remembers per player until it can send their results. There can be several,
// because a player whose clock is wrong may join a different round on each launch.
inline constexpr std::ptrdiff_t MaxPendingRounds = 50;

// Removes the first rounds for which `isOfKind` returns true, until at most `maxCount` such rounds are left.
void RemoveOldest(auto& rounds, std::ptrdiff_t maxCount, const auto& isOfKind) {
  while (std::ranges::count_if(rounds, isOfKind) > maxCount)
    rounds.erase(std::ranges::find_if(rounds, isOfKind));
}

// Estimates a player's usual score, so that simulated opponents can be about as strong. `roundScores`
// contains the player's scores in the last RecentRounds rounds, oldest first. Returns 0 if there are no
// scores.
//
// High scores have more weight, so that one weak round doesn't make the next one easy. But the result never
// exceeds the better of the player's last two nonzero scores. So if their scores drop, their opponents soon
// become weaker.
double EstimateUsualScore(std::span<const double> roundScores);

}  // namespace servers
