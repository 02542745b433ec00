// The plants on the ground of the math puzzle, and an animal between them. They are only where nothing
// covers the ground.
//
// The picture has three rows: four animals, seven large plants, and fourteen plants that are half as large.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace math {

class Meadow final : public engine::Image {
 public:
  // `covered` contains the areas without plants, relative to this node's pivot. The largest plants are as
  // wide as two cells, and an animal needs almost four.
  void Plant(std::vector<base::Bounds> covered, float cellSide);
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  std::vector<base::Bounds> _covered;
  float _cellSide = 0;
};

}  // namespace math
