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
  fields("waterline", _waterline);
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
  constexpr float SunHeight = 76;  // includes a gap below the edge
  const float height = node().Size().y;
  const float landscapeHeight = std::max(_panorama->LocalRect().Max().y, SunHeight * _sun->Scale().y);
  const float highestHorizon = upperEdge.BoundsIn(node()).y - landscapeHeight;
  const float distance = std::clamp(height - highestHorizon, 0.0f, height) * progress;
  node().SetSize(engine::Axis::Vertical, height - distance);

  constexpr float DistanceWithoutHands = 6;
  _hands->SetAlpha(1 - std::min(distance / DistanceWithoutHands, 1.0f));

  // The sun sets at once, so that the list never stops while only a part of its face is visible. Widgets can
  // only cover the sun if it no longer moves together with them. Otherwise, they are below or beside it.
  constexpr float MouthHeight = 4;
  const bool isMouthCovered = distance > 0 && widgets.BoundsIn(*_sun).Max().y > MouthHeight;
  _sinkingSun->SetY(isMouthCovered ? -SunHeight : 0);
  _waterline->SetActive(!isMouthCovered);
}

}  // namespace menu
