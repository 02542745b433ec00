#include "features/win_rate/feature.h"

namespace win_rate {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace win_rate
