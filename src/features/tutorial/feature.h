// This feature explains the rules of a mode, either before its first level or from the list "How to play".
#pragma once

#include "core/services/binding.h"

namespace tutorial {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tutorial
