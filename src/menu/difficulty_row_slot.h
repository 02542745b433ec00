// What a feature puts below the name in each row of the difficulty sheet. It binds this.
#pragma once

#include "engine/scene/layout.h"

namespace menu {

struct DifficultyRowSlot {
  engine::Template Progress;  // with a ui::IDiffProgressItem; inactive until that is initialised
};

}  // namespace menu
