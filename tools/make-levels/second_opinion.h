// Counts the solutions of any board by translating it into an exact cover problem. This is the independent
// check of the levels, so it shares no code with the solvers that make them.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// Returns 0, 1, or 2 for two or more solutions. `solution` receives the first one, unless it is
// null.
int CountByCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
