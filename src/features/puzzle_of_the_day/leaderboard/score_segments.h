// A rough distribution of the playing times of all simulated players. The boundaries are in seconds, and
// 10,000 of the 250,000 nominal players finish between two successive boundaries.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// The first boundary is the level's best time. Each of the next ones is higher than the previous one by a
// percentage from `increases`. The last boundary is the level's slowest time, so the last percentage isn't
// used.
std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases);

// Returns the best time in a country in seconds. It is one of the boundaries, which is chosen at random by
// the given weights.
int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed);

// Returns the place of a player who is slower than the third player. It is 4 or higher. The times are in
// milliseconds.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
