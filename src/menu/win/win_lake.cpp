#include "menu/win/win_lake.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace menu {

void WinLake::Describe(engine::Fields& fields) {
  fields("hills", _hills);
  fields("sun", _sun);
  fields("bank", _bank);
  fields("boats", _boats);
  fields("minHeightWithBank", _minHeightWithBank);
  fields("prizeHeight", _prizeHeight);
}

void WinLake::PlaceBelow(const engine::Node& prize, bool isLifted) {
  const engine::Node& background = *node().Parent();
  const base::Rect screen = background.LocalRect();
  const base::Rect prizeBounds = prize.BoundsIn(background);
  const float prizeHeight = isLifted ? _prizeHeight.Value() : 0;
  const float height = std::max(0.0f, prizeBounds.y - prizeHeight - screen.y);
  node().SetSize(engine::Axis::Vertical, height);
  constexpr float MinHeightWithBoats = 450;
  _bank->SetActive(height >= _minHeightWithBank.Value());
  _boats->SetActive(height >= MinHeightWithBoats);
  for (const auto& centredNode : {_hills, _sun})
    centredNode->SetPosition({prizeBounds.Center().x - screen.Center().x, 0});
  _sun->SetActive(isLifted);
}

}  // namespace menu
