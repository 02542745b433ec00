// The Me tab: the player's own page, whose rows and panes other features add to.
#pragma once

#include "core/services/binding.h"

namespace me {

void RegisterTypes(engine::Types& types);
void BindPanes(core::Binding& project);  // before every feature that has one
void Bind(core::Binding& project);

}  // namespace me
