// How many simulated players have finished the day's puzzle by a certain time. Every device must get the same
// number, so the single precision and the order of the sums matter.
#pragma once

#include <array>
#include <map>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace puzzle_of_the_day {

inline constexpr int NominalUsers = 250'000;

using HourShares = std::map<int, float>;  // of the day's players, by hour from 1

// Between 80 and 100 % of the nominal number.
int GetTotalUsersCount(std::int32_t dateSeed, base::LevelDifficulty difficulty);
// The minutes that each quarter of an hour counts for: about 15, and 60 together.
std::array<float, 4> SeparateWithDeviation(std::int32_t dateSeed);
int GetPlayersPassedCount(const HourShares& shares, base::DateTime utc, base::LevelDifficulty difficulty);

}  // namespace puzzle_of_the_day
