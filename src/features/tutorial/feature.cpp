#include "features/tutorial/feature.h"

namespace tutorial {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace tutorial
