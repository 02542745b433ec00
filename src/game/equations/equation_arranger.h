// Arranges the numbers and equations of a grid, before any of them has a value. The equations then look like
// this: "0#0=0".
#pragma once

#include "base/seeded_random.h"
#include "game/equations/working_field.h"

namespace game {

// Places numbers at regular intervals, leaves out some of them at random, and connects the others to form
// equations. The result is symmetric if the field's parameters require it.
void ArrangeEquations(WorkingField& field, base::SeededRandom& random);

}  // namespace game
