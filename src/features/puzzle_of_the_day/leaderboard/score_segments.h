// A rough distribution of all simulated players' times. The boundaries are in seconds. Of the nominal 250,000
// players, 10,000 finish between two successive boundaries.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// The first boundary is the level's best time. Each of the following ones is higher than the previous one by
// a percentage from `increases`. The last boundary is the level's slowest time, so the last percentage isn't
// used.
std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases);

// Returns the best time in a country, in seconds. It is one of the boundaries, chosen at random according to
// `weights`.
int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed);

// Returns the place of a player who is slower than the third player, so it is at least 4. `time` and
// `thirdTime` are in milliseconds.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
