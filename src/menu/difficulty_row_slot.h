// A feature can set this service to add a widget to each row of the difficulty sheet, below the name.
#pragma once

#include "engine/scene/layout.h"

namespace menu {

struct DifficultyRowSlot {
  engine::Template Progress;  // contains a ui::IDiffProgressItem, which is inactive until it is initialised
};

}  // namespace menu
