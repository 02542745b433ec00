// The plants on the ground of the math puzzle. They grow in groups, and only where nothing covers
// the ground.
//
// The picture has two rows: seven large plants, and below them fourteen plants that are half as large.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace math {

class Meadow final : public engine::Image {
 public:
  // `covered` contains the areas without plants, relative to this node's pivot. The largest plants are as
  // wide as two cells.
  void Plant(std::vector<base::Bounds> covered, float cellSide);
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  std::vector<base::Bounds> _covered;
  float _cellSide = 0;
};

}  // namespace math
