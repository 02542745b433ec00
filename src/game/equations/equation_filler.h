// Gives the skeletons of a field their numbers and operators, so that each holds from left to right or from
// top to bottom. Numbers that a crossing equation has fixed stay; a skeleton that cannot be filled is
// removed.
#pragma once

#include <span>

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Goes through these cells in their order, and begins anew while a skeleton fails, up to eight times. Answers
// the number of passes.
int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random);

}  // namespace game
