#include "features/unlock/feature.h"

namespace unlock {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace unlock
