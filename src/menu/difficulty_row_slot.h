// Lets a feature add a widget to each row of the difficulty sheet, below the name of the difficulty.
#pragma once

#include "engine/scene/layout.h"

namespace menu {

struct DifficultyRowSlot {
  engine::Template Progress;  // contains a ui::IDifficultyProgressItem, which is inactive at first
};

}  // namespace menu
