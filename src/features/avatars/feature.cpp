#include "features/avatars/feature.h"

namespace avatars {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace avatars
