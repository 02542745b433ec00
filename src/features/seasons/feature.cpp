#include "features/seasons/feature.h"

namespace seasons {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace seasons
