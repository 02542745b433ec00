// Chooses the numbers and operators of a grid of crossing equations. Before that, an equation consists only
// of an equals sign and placeholders. Equations that can't be filled are removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Fills in the equations whose equals signs are in `cells`, in the order of `cells`. If this fails for some
// of them, starts over. After the eighth pass, the equations that still couldn't be filled in are left out.
// Returns the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
