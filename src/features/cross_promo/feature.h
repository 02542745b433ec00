// This feature promotes another game of the same maker.
#pragma once

#include "core/services/binding.h"

namespace cross_promo {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace cross_promo
