// This feature rewards solved levels with experience points, which raise the player's rank.
#pragma once

#include "core/services/binding.h"

namespace ranks {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace ranks
