// Counts the solutions of any board as an exact cover problem. It verifies the levels, so it shares no code
// with the solvers that make them.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// Returns 0, 1, or 2 if there are several solutions.
int CountByCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
