// Registers the screens of the seasonal events and connects them to the game.
#pragma once

#include "core/services/binding.h"

namespace seasons {

void RegisterScreens(engine::Types& types);
// Adds the banner and the finish popup to the main menu. Call this after initialising the controller.
void AddToMenu(core::Binding& project);

}  // namespace seasons
