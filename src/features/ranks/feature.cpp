#include "features/ranks/feature.h"

namespace ranks {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace ranks
