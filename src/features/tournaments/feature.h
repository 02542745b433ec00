// Adds weekly tournaments, in which the player competes with others for the highest scores.
#pragma once

#include "core/services/binding.h"

namespace tournaments {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace tournaments
