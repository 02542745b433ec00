// This feature explains the rules of a game mode.
#pragma once

#include "core/services/binding.h"

namespace tutorial {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tutorial
