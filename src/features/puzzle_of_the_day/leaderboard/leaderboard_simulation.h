// Fills the global leaderboard and the country's leaderboard with simulated players. The result depends only
// on the arguments, so it is the same on every device.
#pragma once

#include <cstdint>
#include <span>

#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"

namespace puzzle_of_the_day {

struct SimulatedDay {
  std::int32_t DaySeed = 0;
  int Hour = 0;        // in UTC
  int PlayerTime = 0;  // milliseconds
  // Boundaries in seconds, see score_segments.h. The first one is the best time in the world.
  std::span<const float> Segments;
  // The best time in the player's country, in seconds.
  int CountryFirstTime = 0;
  float CountryShare = 1;
};

// `TotalUsers` must already be set in both leaderboards.
void SimulateLeaderboards(const SimulatedDay& day, LeaderboardData& global, LeaderboardData& local);

// The simulated times in a leaderboard increase in random steps. Returns the maximum step for a country's
// leaderboard, in hundredths of a second. Small countries have larger steps, because they have fewer players.
int GetPlaceDifferenceMax(float countryShare);

}  // namespace puzzle_of_the_day
