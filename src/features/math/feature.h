// The math puzzle.
#pragma once

#include "core/services/binding.h"

namespace math {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace math
