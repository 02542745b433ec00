// The countdown before an advertisement in a level.
#pragma once

#include "core/services/binding.h"

namespace countdown {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace countdown
