#include "features/migration/feature.h"

namespace migration {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace migration
