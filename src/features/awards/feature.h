// Cups and medals, and their gallery.
#pragma once

#include "core/services/binding.h"

namespace awards {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace awards
