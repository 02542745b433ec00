#include "features/statistics/feature.h"

namespace statistics {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace statistics
