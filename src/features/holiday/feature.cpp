#include "features/holiday/feature.h"

namespace holiday {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace holiday
