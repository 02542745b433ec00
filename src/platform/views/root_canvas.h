// Marks the canvas that contains the windows of a scene.
#pragma once

#include "engine/canvas/canvas.h"

namespace platform {

class RootCanvas final : public engine::Component {
 public:
  // Returns the marked canvas of the first scene that has one, otherwise null.
  static engine::Canvas* Canvas();
};

}  // namespace platform
