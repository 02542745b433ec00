// Generates and checks the levels of the math puzzle, in which the player puts number tiles into equations.
#pragma once

#include <iosfwd>
#include <optional>
#include <vector>

#include "base/files.h"
#include "game/equations/equation_grid.h"

namespace make_levels {

// Returns the number for each hole, or std::nullopt if there is no solution that uses every tile.
std::optional<std::vector<int>> SolveEquations(const game::GridText& grid);
// Returns the index of the right tile for each hole. Throws an exception if there is no solution.
std::vector<int> FindTilesForHoles(const game::EquationGrid& grid);

// Adds levels to the file until it has enough of them. Existing levels keep their positions, because the
// player's progress depends on them.
int MakeMathLevels(const base::Path& file, std::uint64_t seed, std::ostream& report);
int VerifyMathLevels(const base::Path& file, std::ostream& report);  // both return the exit code

}  // namespace make_levels
