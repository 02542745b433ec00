// Experience and ranks.
#pragma once

#include "core/services/binding.h"

namespace ranks {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace ranks
