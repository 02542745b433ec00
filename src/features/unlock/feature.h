// This feature locks difficulties until the player has won enough levels.
#pragma once

#include "core/services/binding.h"

namespace unlock {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace unlock
