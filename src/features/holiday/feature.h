// Adds Lantern Night to the game. In this live event, the player decorates a lakeside for a holiday.
#pragma once

#include "core/services/binding.h"

namespace holiday {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace holiday
