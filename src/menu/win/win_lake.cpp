#include "menu/win/win_lake.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace menu {

void WinLake::Describe(engine::Fields& fields) {
  fields("hills", _hills);
  fields("sun", _sun);
  fields("prizeHeight", _prizeHeight);
}

void WinLake::PlaceBelow(const engine::Node& prize) {
  const engine::Node& background = *node().Parent();
  const base::Rect screen = background.LocalRect();
  const base::Rect prizeBounds = prize.BoundsIn(background);
  node().SetSize(engine::Axis::Vertical, std::max(0.0f, prizeBounds.y - _prizeHeight.Value() - screen.y));
  for (const auto& centredNode : {_hills, _sun})
    centredNode->SetPosition({prizeBounds.Center().x - screen.Center().x, 0});
}

}  // namespace menu
