#include "menu/win/win_screen_background.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"

namespace menu {

void WinScreenBackground::Describe(engine::Fields& fields) {
  fields("light", _light);
  fields("topVeil", _upperEdge);
  fields("topSky", _skyBehindEdge);
  fields("listEnd", _listEnd);
  fields("upperGround", _upperBackground);
  fields("lowerGround", _lowerBackground);
  fields("stillConfetti", _stillConfetti);
}

void WinScreenBackground::LayOut(const engine::Node& rays, float listOffset) {
  _upperEdge->node().Parent()->SetPosition({0, -listOffset});

  const engine::Node& background = *rays.Parent();
  const float raysCentreY = rays.BoundsIn(background).Center().y;
  const float heightAboveRaysCentre = std::max(0.0f, background.LocalRect().Max().y - raysCentreY);
  _skyBehindEdge->SetSize(background.Size());
  _skyBehindEdge->SetWorldPosition(background.WorldPosition());
  for (const auto& upperPart : _upperBackground)
    upperPart->SetSize(engine::Axis::Vertical, heightAboveRaysCentre);
  for (const auto& lowerPart : _lowerBackground) lowerPart->SetUpperRightOffset({0, -heightAboveRaysCentre});

  constexpr float RaysWidth = 0.7f;  // a fraction of the screen's width
  const float heightBelowRaysCentre = raysCentreY - background.LocalRect().y;
  const float raysHeight = std::max(heightBelowRaysCentre, heightAboveRaysCentre);
  _light->SetReach({std::max(raysHeight, background.Size().x * RaysWidth), raysHeight});
}

void WinScreenBackground::SetConfettiAlpha(float alpha) {
  _stillConfetti->SetAlpha(core::ScreenUtils::IsTablet() ? 1 : alpha);
}

int WinScreenBackground::BoardOrder() const {
  constexpr int BoardOrderBelowEdge = 2;
  return _upperEdge->node().Order() - BoardOrderBelowEdge;
}

}  // namespace menu
