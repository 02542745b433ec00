// This feature gives each difficulty a level, which rises when the player wins.
#pragma once

#include "core/services/binding.h"

namespace stars {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace stars
