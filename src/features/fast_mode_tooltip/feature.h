// This feature shows a tooltip that recommends fast mode, in which a digit stays selected and each tap writes
// it into a cell.
#pragma once

#include "core/services/binding.h"

namespace fast_mode_tooltip {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace fast_mode_tooltip
