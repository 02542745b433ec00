// Generates and checks the levels of the math puzzle, in which the player puts number tiles into equations.
// The levels get harder from first to last. Each level is checked by a solver that shares no code with the
// generator or the game.
#pragma once

#include <iosfwd>
#include <optional>
#include <vector>

#include "base/files.h"
#include "game/equations/equation_grid.h"

namespace make_levels {

// Returns the number for each hole, in the order of the holes in the grid. Returns std::nullopt if there is
// no solution that uses every tile, or if a line of cells isn't a complete equation.
std::optional<std::vector<int>> SolveEquations(const game::GridText& grid);
// Solves the grid, and returns the index of the right tile for each hole. Throws an exception if there is no
// solution.
std::vector<int> FindTilesForHoles(const game::EquationGrid& grid);

// Adds levels to the file until it has enough of them. Existing levels keep their positions, because the
// player's progress is stored as a position in this list.
int MakeMathLevels(const base::Path& file, std::uint64_t seed, std::ostream& report);
int VerifyMathLevels(const base::Path& file, std::ostream& report);  // both return the exit code

}  // namespace make_levels
