// Lets a feature add a widget to each card of the difficulty sheet, below the name of the difficulty.
#pragma once

#include "engine/scene/layout.h"

namespace menu {

struct DifficultyCardSlot {
  engine::Template Progress;  // contains a ui::IDifficultyProgressItem, which is inactive at first
};

}  // namespace menu
