// The lantern holiday, a live event.
#pragma once

#include "core/services/binding.h"

namespace holiday {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace holiday
