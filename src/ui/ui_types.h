// The components of this folder, as layouts find them.
#pragma once

#include "engine/scene/types.h"

namespace ui {

void RegisterUiTypes(engine::Types& types);

}  // namespace ui
