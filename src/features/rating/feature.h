// This feature asks the player to rate the game.
#pragma once

#include "core/services/binding.h"

namespace rating {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace rating
