// Tries to make a classic level.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// How many digits are given in a level of this difficulty.
struct GivensRange {
  int fewest;
  int most;
};
GivensRange ClassicGivens(base::LevelDifficulty difficulty);

// Returns whether a level is clearly as hard as its grade. Evil, extreme and legend levels must also be hard
// for a player who knows all of patterns.h. Legend levels must need three to nine trials, which grader.h
// explains.
bool IsTrueToItsName(const Level& level, const Grade& grade, Grader& grader);

// Returns std::nullopt if this attempt failed. That is the usual result, because most puzzles turn out to be
// easier or harder.
std::optional<Level> TryClassic(base::LevelDifficulty difficulty, base::Random& random, Grader& grader);

}  // namespace make_levels
