// Draws the part of a cage's dashed outline that lies inside one cell.
#pragma once

#include "engine/draw/graphic.h"
#include "game/core/variants/killer_cages.h"

namespace game {

class CageLine final : public engine::Graphic {
 public:
  void BuildMesh(engine::Mesh& mesh) override;

  // `outline` is empty if all four neighbours of the cell belong to its cage.
  void SetPieces(std::optional<CageOutline> outline, std::vector<int> innerCorners);
  void SetWidth(float worldUnits);

 private:
  std::optional<CageOutline> _outline;
  std::vector<int> _innerCorners;  // how to flip each corner
  float _width = 0.01f;
};

}  // namespace game
