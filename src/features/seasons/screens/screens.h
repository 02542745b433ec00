// What the screens of the seasonal events register and bind.
#pragma once

#include "core/services/binding.h"
#include "features/seasons/presentation.h"

namespace seasons {

void RegisterScreens(engine::Types& types);
// Before the controller is initialised, which may show an event at once.
ILiveOpsPresentation& BindPresentation(core::Binding& project);
// After it: the banner and the popup of the menu.
void AddToMenu(core::Binding& project);

}  // namespace seasons
