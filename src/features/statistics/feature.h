// This feature shows statistics of the levels that the player has played.
#pragma once

#include "core/services/binding.h"

namespace statistics {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace statistics
