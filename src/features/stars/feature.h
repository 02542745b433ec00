// Stars and levels of each difficulty.
#pragma once

#include "core/services/binding.h"

namespace stars {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace stars
