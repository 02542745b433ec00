// Marks the canvas that contains a scene's windows.
#pragma once

#include "engine/canvas/canvas.h"

namespace platform {

class RootCanvas final : public engine::Component {
 public:
  // Returns the marked canvas of the first scene that has one, or null if there is none.
  static engine::Canvas* Canvas();
};

}  // namespace platform
