#include "features/me/feature.h"

namespace me {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace me
