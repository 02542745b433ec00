// Tries to make a classic level.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// How many digits a level of that difficulty gives.
struct GivensRange {
  int fewest;
  int most;
};
GivensRange ClassicGivens(base::LevelDifficulty difficulty);

// Whether a level is clearly of the difficulty that it was graded with: harder than the one below by more
// than a step, also for a player who knows patterns.h, and without the same trial over and over.
bool IsTrueToItsName(const Level& level, const Grade& grade, Grader& grader);

// None when the puzzle came out easier or harder, which is most of the time.
std::optional<Level> TryClassic(base::LevelDifficulty difficulty, base::Random& random, Grader& grader);

}  // namespace make_levels
