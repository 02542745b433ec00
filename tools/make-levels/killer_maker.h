// Generates killer levels, whose cells are grouped into cages that show the sum of their digits.
#pragma once

#include <optional>

#include "base/random.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

std::optional<Level> TryCreateKillerLevel(base::LevelDifficulty difficulty, base::Random& random,
                                          Grader& grader);

}  // namespace make_levels
