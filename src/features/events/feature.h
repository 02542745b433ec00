// Adds the shared framework of all live events to the game. Call Bind() before the binders of the individual
// events, and Start() after them.
#pragma once

#include "core/services/binding.h"

namespace events {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);
void Start(core::Binding& project);

}  // namespace events
