// Adds the story book to the game. In this live event, the player uncovers the pictures and the text of a
// story by winning levels.
#pragma once

#include "core/services/binding.h"

namespace book {

void RegisterTypes(engine::Types& types);
void Bind(core::Binding& project);

}  // namespace book
