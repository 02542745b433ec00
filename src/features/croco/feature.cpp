#include "features/croco/feature.h"

namespace croco {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace croco
