// Fills the skeletons of a grid. A skeleton is an equation that has an equals sign but no numbers and
// operators yet. Numbers that a crossing equation has already set are kept. A skeleton that can't be filled
// is removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Fills the skeletons whose equals signs are in `cells`, in this order. If one of them fails, starts again
// from the beginning, with up to eight passes in total. Returns the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
