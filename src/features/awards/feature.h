// Adds cups and medals to the game, and the gallery that shows them.
#pragma once

#include "core/services/binding.h"

namespace awards {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace awards
