// The croco quest, a live event.
#pragma once

#include "core/services/binding.h"

namespace croco {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace croco
