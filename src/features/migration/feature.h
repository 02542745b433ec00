// The import from the earlier applications.
#pragma once

#include "core/services/binding.h"

namespace migration {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace migration
