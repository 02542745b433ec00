// Generates jigsaw, greater/less, even/odd and kakuro levels. All of them can be solved without guessing.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Generates a jigsaw, greater/less or even/odd level. Harder levels have fewer given digits.
std::optional<Level> TryCreateLevelWithGivens(base::GameMode mode, base::LevelDifficulty difficulty,
                                              base::Random& random);

// Generates a kakuro level, which has no given digits. Harder levels need more rounds of the solver, and some
// of them also have longer lines of cells.
std::optional<Level> TryCreateKakuroLevel(base::LevelDifficulty difficulty, base::Random& random);

}  // namespace make_levels
