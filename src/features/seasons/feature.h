// Seasonal events, in which the player follows a map or uncovers postcards by solving levels.
#pragma once

#include "core/services/binding.h"

namespace seasons {

void RegisterTypes(engine::Types& types);
// Creates the listener that receives the game's reports about levels. Call this before creating the services
// that send these reports.
void BindListener(core::Binding& project);
void Bind(core::Binding& project);

}  // namespace seasons
