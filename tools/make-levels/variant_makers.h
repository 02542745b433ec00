// Generates levels of the variants that have only a few: jigsaw, greater/less, even/odd and kakuro. All of
// these levels can be solved without guessing. Instead of the techniques that a level needs, the level files
// store how many times all rules must be applied to solve it.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Generates a jigsaw, greater/less or even/odd level. Harder levels have fewer given digits.
std::optional<Level> TryCreateLevelWithGivens(base::GameMode mode, base::LevelDifficulty difficulty,
                                              base::Random& random);

// Generates a kakuro level, which has no given digits. Harder levels have longer lines of cells, and the
// rules must be applied more often to solve them.
std::optional<Level> TryCreateKakuroLevel(base::LevelDifficulty difficulty, base::Random& random);

}  // namespace make_levels
