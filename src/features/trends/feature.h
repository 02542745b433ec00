// The line on the win screen that tells how the player is doing.
#pragma once

#include "core/services/binding.h"

namespace trends {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace trends
