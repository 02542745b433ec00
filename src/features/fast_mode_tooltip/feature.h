// This feature shows a tooltip that recommends fast mode, in which a digit stays selected and each tap on a
// cell enters it.
#pragma once

#include "core/services/binding.h"

namespace fast_mode_tooltip {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace fast_mode_tooltip
