// Chooses the numbers and operators of a grid's equations. Before this step, an equation is only a skeleton:
// an equals sign and empty positions. Numbers that are already set by a crossing equation are kept. A
// skeleton that can't be filled is removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Fills the skeletons whose equals signs are in `cells`, in this order. If some of them can't be filled,
// starts over, with at most eight passes in total. Returns the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
