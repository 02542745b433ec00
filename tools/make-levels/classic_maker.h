// Generates classic levels of a requested difficulty.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// How many given digits a level may have.
struct GivensRange {
  int min;
  int max;
};
GivensRange GivensOfClassicLevel(base::LevelDifficulty difficulty);

// Returns true if a level is really as hard as its grade. The hardest levels must also be hard for a player
// who knows all the patterns in patterns.h.
bool MatchesDifficulty(const Level& level, const Grade& grade, Grader& grader);

// Creates a random puzzle. Usually returns std::nullopt, because the puzzle is easier or harder than
// requested.
std::optional<Level> TryCreateClassicLevel(base::LevelDifficulty difficulty, base::Random& random,
                                           Grader& grader);

}  // namespace make_levels
