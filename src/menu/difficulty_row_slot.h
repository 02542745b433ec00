// Through this service, a feature can add a widget below the name in each row of the difficulty sheet.
#pragma once

#include "engine/scene/layout.h"

namespace menu {

struct DifficultyRowSlot {
  engine::Template Progress;  // contains a ui::IDiffProgressItem, which is inactive at first
};

}  // namespace menu
