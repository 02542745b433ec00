// Points that rise from a cell and count up in the bar.
#pragma once

#include "core/services/binding.h"

namespace score_animation {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace score_animation
