// Chooses the numbers and operators of a grid of crossing equations. Before that, an equation consists only
// of an equals sign and empty cells. Equations that can't be filled are removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Fills the equations whose equals signs are at `cells`, in that order. Starts over if one can't be filled,
// up to eight passes. Returns the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
