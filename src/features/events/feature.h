// What all live events stand on.
#pragma once

#include "core/services/binding.h"

namespace events {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace events
