#include "features/countdown/feature.h"

namespace countdown {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace countdown
