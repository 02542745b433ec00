// This feature gives each difficulty a progress level, which rises as the player wins.
#pragma once

#include "core/services/binding.h"

namespace stars {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace stars
