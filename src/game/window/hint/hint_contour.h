// Outlines an area of the board. The area can have any shape, for example a row and a column that cross. On
// greater/less boards, the outline has a gap at each sign, like the lines of the board.
// The node must cover the board.
#pragma once

#include <bitset>

#include "engine/draw/graphic.h"
#include "engine/scene/node.h"
#include "game/hints/grid.h"

namespace game {

class HintContour final : public engine::Graphic {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: width, cornerRadius (of the board)
  void BuildMesh(engine::Mesh& mesh) override;

  void SetHasSigns(bool hasSigns) { _hasSigns = hasSigns; }
  void AddCell(CellPosition cell);
  void Clear();

 private:
  bool Contains(int column, int row) const;
  bool IsEdge(engine::Axis direction, int line, int cell) const;
  void AddEdges(engine::Mesh& mesh, engine::Axis direction, int line) const;
  void CoverCorner(engine::Mesh& mesh, bool isRight, bool isLower) const;

  std::bitset<GridCells> _cells;
  float _width = 1;
  float _cornerRadius = 0;
  bool _hasSigns = false;
};

}  // namespace game
