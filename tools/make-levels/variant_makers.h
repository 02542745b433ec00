// Tries to make levels of the variants that come in small numbers. All of them fall to the rules without a
// guess; what is counted is the number of rounds through all rules.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Jigsaw, greater/less and even/odd: full boards of which fewer and fewer digits are given.
std::optional<Level> TryWithGivens(base::GameMode mode, base::LevelDifficulty difficulty,
                                   base::Random& random);

// No digit is given; the harder, the longer the runs and the way to the end.
std::optional<Level> TryKakuro(base::LevelDifficulty difficulty, base::Random& random);

}  // namespace make_levels
