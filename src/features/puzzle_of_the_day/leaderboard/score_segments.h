// Estimates a player's place in the leaderboard from the time needed to solve the puzzle. The simulated
// players are divided into segments by their times. The boundaries of the segments are in seconds.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// Returns the boundaries, from the level's best time to its slowest time. Those in between are calculated
// with the percentages by which each one exceeds the previous one. The last percentage isn't used.
std::vector<float> MakeTimeBoundaries(const SudokuOfTheDayLevelData& level,
                                      std::span<const float> increasePercentages);

// Returns the best time in a country, in seconds. Picks one of the possible times at random. `weights`
// contains their relative probabilities.
int GetFirstPlaceTime(std::span<const float> possibleTimes, std::span<const int> weights, std::int32_t seed);

// Estimates the place of a player who isn't among the first three. `time` is the player's time, and
// `thirdTime` is the time of the player in third place. Both are in milliseconds.
int GeneratePlayerPosition(std::span<const float> boundaries, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
