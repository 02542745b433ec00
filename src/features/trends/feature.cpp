#include "features/trends/feature.h"

namespace trends {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace trends
