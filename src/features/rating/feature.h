// The prompt that asks for a rating.
#pragma once

#include "core/services/binding.h"

namespace rating {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace rating
