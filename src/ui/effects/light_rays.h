// Draws rays of light behind a reward.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace ui {

// Draws wedge-shaped rays around the centre of its node. Each ray has its full colour up to the distance
// `core`, then fades out until it ends at the distance `reach`.
class LightRays final : public engine::Graphic {
 public:
  LightRays() { _isTarget = false; }
  // Fields, in addition to those of Graphic:
  //
  //   count: the number of rays
  //   width: the width of each ray in degrees
  //   core, reach: where a ray starts to fade and where it ends, as multiples of the node's height
  void Describe(engine::Fields& fields) override;
  // Resizes the node so that the rays end at these distances from its centre.
  void SetReach(base::Vec2 distances);
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  void AddRayVertices(engine::Mesh& mesh, float rayAngle) const;

  int _rayCount = 16;
  float _rayWidth = 11.23f;
  float _coreRadius = 0.7f;  // core and reach are relative to the node's height
  float _radius = 2;
};

}  // namespace ui
