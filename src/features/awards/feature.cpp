#include "features/awards/feature.h"

namespace awards {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace awards
