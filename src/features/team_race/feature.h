// The team race, a live event.
#pragma once

#include "core/services/binding.h"

namespace team_race {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace team_race
