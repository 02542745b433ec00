// This feature shows a line about the player's progress on the win screen.
#pragma once

#include "core/services/binding.h"

namespace trends {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace trends
