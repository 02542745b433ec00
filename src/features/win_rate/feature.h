// This feature knows how many per cent of the players solve a level.
#pragma once

#include "core/services/binding.h"

namespace win_rate {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace win_rate
