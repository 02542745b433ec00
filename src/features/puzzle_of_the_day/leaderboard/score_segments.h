// Divides the simulated players into segments by their times, to estimate a player's place. The boundaries
// between the segments are in seconds. Each segment contains 10,000 of the nominal 250,000 players.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// Returns the boundaries between the segments, from the level's best time to its slowest time. `increases`
// contains by what percentage each boundary exceeds the previous one. Its last value isn't used.
std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases);

// Returns the best time in a country, in seconds. It is one of the boundaries, chosen at random according to
// `weights`.
int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed);

// Returns the place of a player who is slower than the third player, so it is at least 4. `time` and
// `thirdTime` are in milliseconds.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
