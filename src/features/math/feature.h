// Adds the math puzzle to the game: a grid of crossing equations that the player completes with number tiles.
#pragma once

#include "core/services/binding.h"

namespace math {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace math
