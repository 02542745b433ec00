// Counts the solutions of any board in a way that shares nothing with how the levels are made: as an exact
// cover problem.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// 0, 1, or 2 for several.
int CountByCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
