// Registers the screens of the seasonal events and connects them to the game.
#pragma once

#include "core/services/binding.h"
#include "features/seasons/presentation.h"

namespace seasons {

void RegisterScreens(engine::Types& types);
// Defined in presentation.cpp. Call this before initialising the controller, which may show an event
// immediately.
ILiveOpsPresentation& BindPresentation(core::Binding& project);
// Adds the banner and the finish popup to the main menu. Call this after initialising the controller.
void AddToMenu(core::Binding& project);

}  // namespace seasons
