#include "menu/win/win_screen_rays_view.h"

#include <cmath>

#include "engine/scene/node.h"

namespace menu {

namespace {
constexpr float MinAlphaChange = 0.01f;  // smaller changes of the alpha value are ignored
}  // namespace

void WinScreenRaysView::Describe(engine::Fields& fields) {
  fields("ray", _raysGraphicList);
  fields("place", _raysParentTransform);
  fields("alpha", _spriteRenderAlpha);
}

void WinScreenRaysView::CalculateRaysAlphaAndPosition(const engine::Node& parent) {
  const float distance =
      std::abs(parent.WorldPosition().y) - std::abs(_raysParentTransform->WorldPosition().y);
  const float alpha = _spriteRenderAlpha * (distance < 0 ? 1 : 1 - std::min(distance, 1.0f));
  if (std::abs(alpha - _cachedRaysAlpha) <= MinAlphaChange) return;
  _cachedRaysAlpha = alpha;
  SetColorsForRays(_raysGraphicList.front()->GetColour().WithAlpha(alpha));
}

void WinScreenRaysView::SetParentPosition(base::Vec2 position) {
  _raysParentTransform->SetWorldPosition(position);
}

void WinScreenRaysView::SetParentAnchoredPosition(base::Vec2 position) {
  _raysParentTransform->SetPosition(position);
}

void WinScreenRaysView::SetColorsForRays(base::Colour raysColor) {
  for (const auto& ray : _raysGraphicList) ray->SetColour(raysColor);
}

}  // namespace menu
