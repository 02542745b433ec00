// This feature gives the player experience and a rank for solved levels.
#pragma once

#include "core/services/binding.h"

namespace ranks {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace ranks
