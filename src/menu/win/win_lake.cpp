#include "menu/win/win_lake.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace menu {

void WinLake::Describe(engine::Fields& fields) {
  fields("hills", _hills);
  fields("panorama", _panorama);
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

void WinLake::StayBelow(const engine::Node& upperEdge, const engine::Node& widgets, float progress) {
  const float height = node().Size().y;
  const float mountainHeight = _panorama->LocalRect().Max().y;
  const float highestHorizon = upperEdge.BoundsIn(node()).y - mountainHeight;
  const float distance = std::clamp(height - highestHorizon, 0.0f, height) * progress;
  node().SetSize(engine::Axis::Vertical, height - distance);

  constexpr float SunHeight = 84;  // includes the hands and a gap below the edge
  constexpr float DistanceWithoutHands = 6;
  const float heightAboveEdge = SunHeight - upperEdge.BoundsIn(*_sun).y;
  // Widgets beside the sun don't cover it. They can only reach the sun if the lake has stopped.
  const float coveredHeight = std::min(widgets.BoundsIn(*_sun).Max().y, distance);
  const float depth = std::clamp(std::max(heightAboveEdge, coveredHeight), 0.0f, SunHeight) * progress;
  _sinkingSun->SetY(-depth);
  _hands->SetAlpha(1 - std::min((distance + depth) / DistanceWithoutHands, 1.0f));
}

}  // namespace menu
