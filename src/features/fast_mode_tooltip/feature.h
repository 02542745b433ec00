// This feature shows a tooltip that recommends fast mode. In fast mode, a digit stays selected, and each tap
// on a cell writes this digit into the cell.
#pragma once

#include "core/services/binding.h"

namespace fast_mode_tooltip {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace fast_mode_tooltip
