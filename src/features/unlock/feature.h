// This feature unlocks difficulties after enough wins.
#pragma once

#include "core/services/binding.h"

namespace unlock {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace unlock
