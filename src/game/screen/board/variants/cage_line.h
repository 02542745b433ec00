// The dashed line inside a cell that belongs to the outline of its cage. It is put together from the pieces
// that the rules of the cages name, drawn as strokes, and so as fine on a tablet as on a phone.
#pragma once

#include "engine/draw/graphic.h"
#include "game/core/variants/killer_cages.h"

namespace game {

class CageLine final : public engine::Graphic {
 public:
  void BuildMesh(engine::Mesh& mesh) override;

  // No outline for a cell amidst its cage, which may still have inner corners.
  void SetPieces(std::optional<CageOutline> outline, std::vector<int> innerCorners);
  void SetWidth(float worldUnits);

 private:
  std::optional<CageOutline> _outline;
  std::vector<int> _innerCorners;  // their flips
  float _width = 0.01f;
};

}  // namespace game
