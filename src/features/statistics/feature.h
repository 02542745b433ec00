// This feature shows the player's statistics.
#pragma once

#include "core/services/binding.h"

namespace statistics {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace statistics
