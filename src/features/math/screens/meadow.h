// The plants on the ground of the math puzzle, and an animal. Round flower beds are where nothing covers the
// ground. A long one grows along the lower edge if there is enough space below all equations.
//
// The picture has three rows: four animals, four round flower beds, and seven pieces of the long one.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace math {

class Meadow final : public engine::Image {
 public:
  // `covered` contains the areas without plants, and `bottom` is the height of the lower edge. Both are
  // relative to this node's pivot.
  void Plant(std::vector<base::Bounds> covered, float bottom, float cellSide);
  void ShowLongBed(bool isShown);
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  std::vector<base::Bounds> _covered;
  float _bottom = 0;
  float _cellSide = 0;
  bool _isLongBedShown = true;
};

}  // namespace math
