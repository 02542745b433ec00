// Marks the canvas on which the windows of a scene stand, so that it can be found from anywhere.
#pragma once

#include "engine/canvas/canvas.h"

namespace platform {

class RootCanvas final : public engine::Component {
 public:
  // Of the scene that is on the screen; none where that has no windows.
  static engine::Canvas* Canvas();
};

}  // namespace platform
