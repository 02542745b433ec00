#include "features/stars/feature.h"

namespace stars {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace stars
