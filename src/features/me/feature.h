// Registers the "Me" tab, which contains the player's avatar, awards, statistics and settings.
#pragma once

#include "core/services/binding.h"

namespace me {

void RegisterTypes(engine::Types& types);
void BindPanes(core::Binding& project);  // call this before adding panes
void Bind(core::Binding& project);

}  // namespace me
