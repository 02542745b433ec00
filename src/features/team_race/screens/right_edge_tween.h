// An animation for bars that grow to the right. Currently unused.
#pragma once

#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace team_race {

// Moves only the right edge of the owner's node. If `snapsToUnits` is true, the edge moves in whole units.
inline engine::Tween MoveRightEdgeTo(engine::Component& owner, float offset, float seconds,
                                     bool snapsToUnits = false) {
  engine::Node& node = owner.node();
  const auto getRightOffset = [&node] { return node.UpperRightOffset().x; };
  const auto setRightOffset = [&node, snapsToUnits](float rightOffset) {
    const float newOffset = snapsToUnits ? static_cast<float>(base::RoundToInt(rightOffset)) : rightOffset;
    node.SetUpperRightOffset({newOffset, node.UpperRightOffset().y});
  };
  return engine::Animate(owner, getRightOffset, offset, seconds, setRightOffset).SetTarget(node);
}

}  // namespace team_race
