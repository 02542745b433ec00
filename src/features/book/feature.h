// The story book, a live event.
#pragma once

#include "core/services/binding.h"

namespace book {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace book
