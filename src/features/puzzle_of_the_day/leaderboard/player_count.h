// Calculates how many simulated players have finished today's puzzle at a given time. All devices must get
// the same number, so don't use `double` or change the order of the additions.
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
