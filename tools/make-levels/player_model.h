// Estimates how long people need for a level, and how many of them solve it. This is a model, not based on
// measurements.
//
//   1. A typical player needs a fixed time for each step that the grader has counted: seconds for the last
//      free cell of a row, minutes for a swordfish. The sum of these times is the level's typical time T.
//   2. Some players are faster than others: the fastest fraction p of them finishes within
//      T · (p / (1 − p))^0.3. So half of all players need between 0.72 T and 1.39 T.
//   3. Three percent of the players give up immediately. In each minute of T, another 2 % of the remaining
//      players give up.
#pragma once

#include <span>
#include <string>

#include "tools/make-levels/level.h"

namespace make_levels {

// Returns the level's typical time. Throws std::runtime_error if the duration of a step is unknown.
double TypicalSeconds(std::span<const std::string> stepNames, const Level& level);

// Returns the time within which this fraction of all players finishes.
double SecondsForFastest(double fractionOfPlayers, double typicalSeconds);

// Returns a time limit, in whole minutes, that is long enough for three out of four players.
int TimeLimitMinutes(double typicalSeconds);

// Returns the percentage of players who solve the level.
double WinRate(double typicalSeconds);

}  // namespace make_levels
