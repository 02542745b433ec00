// This feature explains the rules of a game mode, either before the first level in this mode or from the "How
// to play" list.
#pragma once

#include "core/services/binding.h"

namespace tutorial {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tutorial
