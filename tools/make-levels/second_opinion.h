// Counts the solutions of any board, to check the levels. Shares no code with the solvers that are used to
// generate them.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// Returns 0, 1, or 2 if there are more. `solution` receives the first solution, and can be null.
int CountSolutionsByExactCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
