// Counts the solutions of any board, to check the levels. Shares no code with the solvers that are used to
// generate them.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// Counts the solutions, but stops at 2. `solution` receives the first solution, and can be null.
int CountSolutionsByExactCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
