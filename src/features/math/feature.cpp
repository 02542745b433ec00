#include "features/math/feature.h"

namespace math {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace math
