// Adds the croco quest to the game. In this live event, the player crosses a lagoon on the backs of
// crocodiles by winning several levels in a row.
#pragma once

#include "core/services/binding.h"

namespace croco {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace croco
