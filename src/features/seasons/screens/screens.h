// Registers the screens of the seasonal events and connects them to the game.
#pragma once

#include "core/services/binding.h"
#include "features/seasons/presentation.h"

namespace seasons {

void RegisterScreens(engine::Types& types);
// Must be called before the controller is initialised, because the controller may show an event immediately.
ILiveOpsPresentation& BindPresentation(core::Binding& project);
// Adds the banner and the finish popup to the main menu. Must be called after the controller has been
// initialised.
void AddToMenu(core::Binding& project);

}  // namespace seasons
