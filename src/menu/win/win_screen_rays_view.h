// Rays of light behind the board on the win screen. They fade out when the board scrolls away.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace menu {

class WinScreenRaysView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // fields: ray (list), place, alpha

  void CalculateRaysAlphaAndPosition(const engine::Node& parent);
  void SetParentPosition(base::Vec2 position);  // in world coordinates
  void SetParentAnchoredPosition(base::Vec2 position);
  void SetColorsForRays(base::Colour raysColor);
  engine::Node& Place() const { return *_raysParentTransform; }

 private:
  std::vector<base::Ref<engine::Graphic>> _raysGraphicList;
  base::Ref<engine::Node> _raysParentTransform;
  float _spriteRenderAlpha = 0.15f;
  float _cachedRaysAlpha = -1;
};

}  // namespace menu
