// The rules of a mode, shown before its first level and from "How to play".
#pragma once

#include "core/services/binding.h"

namespace tutorial {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tutorial
