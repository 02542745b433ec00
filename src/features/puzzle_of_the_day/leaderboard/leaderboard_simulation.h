// Fills the world's and the country's board with simulated players. It is a pure function of these values, so
// every device shows the same ones.
#pragma once

#include <cstdint>
#include <span>

#include "features/puzzle_of_the_day/leaderboard/leaderboard_data.h"

namespace puzzle_of_the_day {

struct SimulatedDay {
  std::int32_t DaySeed = 0;
  int Hour = 0;                     // UTC
  int PlayerTime = 0;               // milliseconds
  std::span<const float> Segments;  // of score_segments.h; the first is the world's first time
  int CountryFirstTime = 0;         // seconds
  float CountryShare = 1;
};

// Both boards bring their TotalUsers.
void SimulateLeaderboards(const SimulatedDay& day, LeaderboardData& global, LeaderboardData& local);

// The longest step between two times on a country's board, in hundredths of a second: a small country has
// fewer players, further apart.
int GetPlaceDifferenceMax(float countryShare);

}  // namespace puzzle_of_the_day
