// Marks the canvas that contains a scene's windows.
#pragma once

#include "engine/canvas/canvas.h"

namespace platform {

class RootCanvas final : public engine::Component {
 public:
  // Returns the canvas of the first scene that has a RootCanvas component, or null if there is none.
  static engine::Canvas* Canvas();
};

}  // namespace platform
