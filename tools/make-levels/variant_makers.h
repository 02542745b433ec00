// Makes levels of the variants that have only a few: jigsaw, greater/less, even/odd and kakuro. All of them
// can be solved without guessing. Each level stores how many times all rules must be applied to solve it,
// instead of the techniques that it needs.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// Makes a jigsaw, greater/less or even/odd level. Harder levels have fewer given digits.
std::optional<Level> TryWithGivens(base::GameMode mode, base::LevelDifficulty difficulty,
                                   base::Random& random);

// Makes a kakuro level, which has no given digits. Harder levels have longer lines of cells, and the rules
// must be applied more often to solve them.
std::optional<Level> TryKakuro(base::LevelDifficulty difficulty, base::Random& random);

}  // namespace make_levels
