// This feature shows advertisements during a level, after a short animation that announces them.
#pragma once

#include "core/services/binding.h"

namespace countdown {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace countdown
