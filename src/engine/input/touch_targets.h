// Finds the nodes that receive touches: the topmost ones that accept them and aren't hidden by a mask.
#pragma once

#include "engine/draw/draw_order.h"

namespace engine {

class TouchTargets {
 public:
  explicit TouchTargets(Engine& engine) : _engine(engine) {}

  Node* FindAt(base::Vec2 pixels);
  Node* FindCovering(const Node& node);  // the node that would receive a tap on the centre of `node`

 private:
  Engine& _engine;
  DrawOrder _drawOrder;  // a member, so that a search doesn't allocate new memory
};

}  // namespace engine
