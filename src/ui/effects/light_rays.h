// Rays of light behind something that was won.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace ui {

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

}  // namespace ui
