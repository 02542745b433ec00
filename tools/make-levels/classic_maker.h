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

// None when the puzzle came out easier or harder, which is most of the time.
std::optional<Level> TryClassic(base::LevelDifficulty difficulty, base::Random& random, Grader& grader);

}  // namespace make_levels
