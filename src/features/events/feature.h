// What all live events stand on. Bind comes before the binders of the events, Start after them.
#pragma once

#include "core/services/binding.h"

namespace events {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);
void Start(core::Binding& project);

}  // namespace events
