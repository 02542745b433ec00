// Rays of light behind the board. They stand still and fade as soon as the board scrolls away from them.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace menu {

// Wedges around the middle of the node, as bright as the graphic near it and gone at `reach` times its
// height.
class LightRays final : public engine::Graphic {
 public:
  LightRays() { _isTarget = false; }
  void Describe(engine::Fields& fields) override;  // count, width (of a ray, in degrees), core, reach
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  int _count = 16;
  float _width = 11.23f;
  float _core = 0.7f;  // both in heights of the node
  float _reach = 2;
};

class WinScreenRaysView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // ray (list), place, alpha

  void CalculateRaysAlphaAndPosition(const engine::Node& parent);
  void SetParentPosition(base::Vec2 position);  // in the world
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
