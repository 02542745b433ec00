// The daily challenge and its calendar.
#pragma once

#include "core/services/binding.h"

namespace daily {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace daily
