// A finger that drags, for tests of lists and pagers.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace test {

// From the middle of the node, by that many canvas units as the player sees them.
inline void Swipe(engine::Node& node, base::Vec2 by, int frames = 4, bool letsGo = true) {
  engine::Engine& engine = node.engine();
  const base::Vec2 from = engine::WorldToScreen(engine, node.World().Apply(node.LocalRect().Center()));
  const base::Vec2 way = by * node.GetInParents<engine::Canvas>()->PixelsPerUnit();
  engine.GetInput().Press(0, from);
  engine.Frame();
  for (int frame = 1; frame <= frames; ++frame) {
    engine.GetInput().Move(0, from + way * (static_cast<float>(frame) / static_cast<float>(frames)));
    engine.Frame();
  }
  if (letsGo) engine.GetInput().Release(0);
  engine.Frame();
}

}  // namespace test
