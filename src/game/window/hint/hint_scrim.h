// Tints the cells of a board, except in rectangular openings for the cells that a hint explains. Each
// opening follows a node. The scrim must cover the board.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"

namespace game {

class HintScrim final : public engine::Graphic {
 public:
  HintScrim() { _isTarget = true; }
  void OnFollow() override;
  void BuildMesh(engine::Mesh& mesh) override;

  void AddOpening(engine::Node& opening) { _openingNodes.emplace_back(opening); }
  void ClearOpenings() { _openingNodes.clear(); }

 private:
  std::vector<base::Rect> FindOpenings() const;
  bool IsOpen(base::Vec2 point) const;
  void AddTintedRow(engine::Mesh& mesh, const std::vector<float>& columns, float bottom, float top) const;

  std::vector<base::Ref<engine::Node>> _openingNodes;
  std::vector<base::Rect> _drawnOpenings;
};

}  // namespace game
