// Estimates how long people need for a level, and how many of them solve it. This is a model and not based on
// measurements. The time limits, win rates and comparisons with other players are calculated from it.
//
//   1. A typical player needs a fixed time for each step that the grader has counted: seconds for the last
//      free cell of a row, minutes for a swordfish. The sum is the typical time T of the level.
//   2. Players differ by a factor: the fastest fraction p of them finishes within T · (p / (1 − p))^0.3.
//      So half of all players need between 0.72 T and 1.39 T.
//   3. Three percent of the players give up at any level. For each minute of T, another 2 % of the
//      remaining players give up.
#pragma once

#include <span>
#include <string>

#include "tools/make-levels/level.h"

namespace make_levels {

// Throws std::runtime_error if the duration of a step is unknown.
double TypicalSeconds(std::span<const std::string> stepNames, const Level& level);

// Returns the time within which this fraction of all players finishes. `share` is between 0 and 1.
double SecondsOfFastest(double share, double typicalSeconds);

// Returns the number of whole minutes that is enough for three of four players.
int TimeLimitMinutes(double typicalSeconds);

// Returns the percentage of players who solve the level.
double WinRate(double typicalSeconds);

}  // namespace make_levels
