// Rays of light behind something that the player has won.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace ui {

// Draws wedges around the centre of its node. They have the colour of the graphic up to the distance `core`,
// and then fade until they disappear at the distance `reach`.
class LightRays final : public engine::Graphic {
 public:
  LightRays() { _isTarget = false; }
  // Fields: those of Graphic, count, width (of a ray, in degrees), core, reach.
  void Describe(engine::Fields& fields) override;
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  int _count = 16;
  float _width = 11.23f;
  float _core = 0.7f;  // both distances are relative to the height of the node
  float _reach = 2;
};

}  // namespace ui
