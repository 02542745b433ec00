// Registers the seasonal events, in which the player follows a map or uncovers postcards by solving levels.
#pragma once

#include "core/services/binding.h"

namespace seasons {

void RegisterTypes(engine::Types& types);
// Creates the listener that passes reports about levels to the seasonal events. Call this before Bind().
void BindListener(core::Binding& project);
void Bind(core::Binding& project);

}  // namespace seasons
