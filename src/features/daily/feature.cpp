#include "features/daily/feature.h"

namespace daily {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace daily
