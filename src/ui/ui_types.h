// Registers the components of `src/ui`, so that layout files can use them.
#pragma once

#include "engine/scene/types.h"

namespace ui {

void RegisterUiTypes(engine::Types& types);

}  // namespace ui
