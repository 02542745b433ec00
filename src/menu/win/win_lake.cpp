#include "menu/win/win_lake.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace menu {

void WinLake::Describe(engine::Fields& fields) {
  fields("hills", _hills);
  fields("sun", _sun);
  fields("sinking", _sinkingSun);
  fields("hands", _hands);
  fields("bank", _bank);
  fields("boats", _boats);
  fields("minHeightWithBank", _minHeightWithBank);
  fields("prizeHeight", _prizeHeight);
}

void WinLake::PlaceBelow(const engine::Node& prize) {
  const engine::Node& background = *node().Parent();
  const base::Rect screen = background.LocalRect();
  const base::Rect prizeBounds = prize.BoundsIn(background);
  const float height = std::max(0.0f, prizeBounds.y - _prizeHeight.Value() - screen.y);
  node().SetSize(engine::Axis::Vertical, height);
  constexpr float MinHeightWithBoats = 450;
  _bank->SetActive(height >= _minHeightWithBank.Value());
  _boats->SetActive(height >= MinHeightWithBoats);
  for (const auto& centredNode : {_hills, _sun})
    centredNode->SetPosition({prizeBounds.Center().x - screen.Center().x, 0});
}

void WinLake::SinkSunBelow(const engine::Node& upperEdge, float progress) {
  constexpr float SunHeight = 84;  // includes the hands and a gap below the edge
  constexpr float DepthWithoutHands = 6;
  const float heightAboveHorizon = upperEdge.BoundsIn(*_sun).y;
  const float depth = std::clamp(SunHeight - heightAboveHorizon, 0.0f, SunHeight) * progress;
  _sinkingSun->SetY(-depth);
  _hands->SetAlpha(1 - std::min(depth / DepthWithoutHands, 1.0f));
}

}  // namespace menu
