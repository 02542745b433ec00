// Tournaments: every ordinary win counts toward a place among other players.
#pragma once

#include "core/services/binding.h"

namespace tournaments {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tournaments
