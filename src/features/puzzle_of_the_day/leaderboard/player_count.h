// Calculates how many simulated players have finished today's puzzle at a given time.
//
// All versions of the game must calculate the same number. Using `double` instead of `float`, or adding the
// numbers in a different order, would change how the result is rounded.
#pragma once

#include <array>
#include <map>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace puzzle_of_the_day {

inline constexpr int NominalUsers = 250'000;

// The fraction of the day's players who finish in each hour. The key is the end of the hour, from 1 to 24.
using HourShares = std::map<int, float>;

// Returns the day's total number of players, which is 80 to 100 % of NominalUsers.
int GetTotalUsersCount(std::int32_t dateSeed, base::LevelDifficulty difficulty);
// Divides an hour into four parts of slightly different lengths, in minutes.
std::array<float, 4> SeparateWithDeviation(std::int32_t dateSeed);
int GetPlayersPassedCount(const HourShares& hourShares, base::DateTime utc, base::LevelDifficulty difficulty);

}  // namespace puzzle_of_the_day
