// Seasonal events: maps and postcards.
#pragma once

#include "core/services/binding.h"

namespace seasons {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace seasons
