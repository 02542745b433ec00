// Seasonal events: maps and postcards.
#pragma once

#include "core/services/binding.h"

namespace seasons {

void RegisterTypes(engine::Types& types);
void BindListener(core::Binding& project);  // early: it only collects what the game reports
void Bind(core::Binding& project);

}  // namespace seasons
