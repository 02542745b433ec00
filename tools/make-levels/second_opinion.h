// Counts the solutions of any board by translating it into an exact cover problem. This is an independent
// check of the levels, so it shares no code with the solvers that are used to generate them.
#pragma once

#include "tools/make-levels/board_rules.h"

namespace make_levels {

// Returns 0, 1, or 2 if there are two or more solutions. If `solution` isn't null, it receives the first
// solution.
int CountSolutionsByExactCover(const BoardRules& rules, Digits* solution);

}  // namespace make_levels
