// The times of all simulated players, in coarse: boundaries in seconds, between each two of which 10,000 of
// the nominal players finish.
#pragma once

#include <span>
#include <vector>

#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

// From the level's first time, each by its increase above the one before; then the level's last time, which
// stands in for the last increase.
std::vector<float> MakeScoreSegments(const SudokuOfTheDayLevelData& level, std::span<const float> increases);

// The seconds of a country's best player: one of the boundaries, drawn by their weights.
int GetFirstPlaceTime(std::span<const float> segments, std::span<const int> weights, std::int32_t seed);

// The place of a player who is slower than the third; 4 at best. Times are in milliseconds.
int GeneratePlayerPosition(std::span<const float> segments, int totalUsers, int time, int thirdTime);

}  // namespace puzzle_of_the_day
