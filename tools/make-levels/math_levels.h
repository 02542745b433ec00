// The list of level codes of the math puzzle: made from easy to hard, and proved by a search that shares
// nothing with the generator or the game's own judgement.
#pragma once

#include <iosfwd>
#include <optional>
#include <vector>

#include "base/files.h"
#include "game/equations/equation_grid.h"

namespace make_levels {

// The number for each hole, in the order of the field. None when there is none that uses every tile, or when
// anything in the field is not a part of a whole equation.
std::optional<std::vector<int>> SolveEquations(const game::GridText& grid);
// The same as the tile for each hole. Throws when there is no solution.
std::vector<int> TilesForHoles(const game::EquationGrid& grid);

// Appends to the file until it has all levels: players' progress counts its lines.
int MakeMath(const base::Path& file, std::uint64_t seed, std::ostream& report);
int VerifyMath(const base::Path& file, std::ostream& report);

}  // namespace make_levels
