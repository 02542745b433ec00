// The daily challenge: one puzzle for each day, a calendar, and a cup for each completed month.
#pragma once

#include "core/services/binding.h"

namespace daily {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace daily
