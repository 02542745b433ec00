// Tries to make levels of the variants that have only a few levels. All of them can be solved without
// guesses. Instead of techniques, the number of rounds through all rules is counted.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Makes jigsaw, greater/less and even/odd levels. The harder the level, the fewer digits are given.
std::optional<Level> TryWithGivens(base::GameMode mode, base::LevelDifficulty difficulty,
                                   base::Random& random);

// Makes kakuro levels, which have no given digits. Harder levels have longer runs and need more rounds.
std::optional<Level> TryKakuro(base::LevelDifficulty difficulty, base::Random& random);

}  // namespace make_levels
