#include "features/fast_mode_tooltip/feature.h"

namespace fast_mode_tooltip {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace fast_mode_tooltip
