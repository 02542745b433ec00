// Estimates a player's place from the time. The simulated players are divided into segments by their times;
// the boundaries are in seconds.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// Returns the boundaries, from the level's best time to its slowest time. `increases` contains by what
// percentage each one exceeds the previous one.
std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases);

// Returns the best time in a country, in seconds: one of the boundaries, chosen at random according to
// `weights`.
int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed);

// Returns a place of at least 4. `time` and `thirdTime` (the third player's time) are in milliseconds.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
