// Chooses the numbers and operators of a grid of crossing equations. Before that, an equation consists only
// of an equals sign and placeholders. Equations that can't be filled are removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Fills the equations whose equals signs are in `cells`, in the order of `cells`. If an equation can't be
// filled, starts over, but makes at most eight passes. Returns the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
