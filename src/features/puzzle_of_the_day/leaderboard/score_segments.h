// Estimates the player's place in the simulated leaderboard from the time needed to solve the puzzle. The
// range of times is divided into segments with equal numbers of players. The segments' boundaries are in
// seconds.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// Returns the boundaries of the segments, from the level's best time to its slowest time. Each percentage
// says by how much a boundary exceeds the previous one. The last percentage isn't used.
std::vector<float> MakeTimeBoundaries(const SudokuOfTheDayLevelData& level,
                                      std::span<const float> increasePercentages);

// Chooses one of `possibleTimes` (in seconds) at random as the best time in a country. `weights` contains the
// relative probability of each time. There must be at least one time.
int GetFirstPlaceTime(std::span<const float> possibleTimes, std::span<const int> weights, std::int32_t seed);

// Estimates the place of a player who isn't among the first three, from the times of this player and of the
// player in third place.
int GeneratePlayerPosition(std::span<const float> boundaries, int totalUsers, int playerMilliseconds,
                           int thirdPlaceMilliseconds);

}  // namespace puzzle_of_the_day
