// This feature promotes another game by the same developer.
#pragma once

#include "core/services/binding.h"

namespace cross_promo {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace cross_promo
