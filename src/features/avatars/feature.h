// Adds avatars: pictures that players unlock by winning levels.
#pragma once

#include "core/services/binding.h"

namespace avatars {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace avatars
