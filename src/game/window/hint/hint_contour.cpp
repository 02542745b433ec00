#include "game/window/hint/hint_contour.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "engine/scene/fields.h"

namespace game {

using engine::Axis;

void HintContour::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("width", _width);
  fields("cornerRadius", _cornerRadius);
}

void HintContour::AddCell(CellPosition cell) {
  _cells.set(static_cast<std::size_t>(GridSize * cell.y + cell.x));
  InvalidateMesh();
}

void HintContour::Clear() {
  _cells.reset();
  InvalidateMesh();
}

bool HintContour::Contains(int column, int row) const {
  const bool isOnBoard = column >= 0 && column < GridSize && row >= 0 && row < GridSize;
  return isOnBoard && _cells.test(static_cast<std::size_t>(GridSize * row + column));
}

// Returns true if a line of the board's grid separates the area from other cells. `line` is the number of
// the line, and `cell` the position along the line.
bool HintContour::IsEdge(Axis direction, int line, int cell) const {
  return direction == Axis::Horizontal ? Contains(cell, line - 1) != Contains(cell, line)
                                       : Contains(line - 1, cell) != Contains(line, cell);
}

void HintContour::BuildMesh(engine::Mesh& mesh) {
  for (const Axis direction : {Axis::Horizontal, Axis::Vertical})
    for (int line = 0; line <= GridSize; ++line) AddEdges(mesh, direction, line);
  for (const bool isRight : {false, true})
    for (const bool isLower : {false, true}) CoverCorner(mesh, isRight, isLower);
}

// The frame of the board would be visible between two strokes that meet in a rounded corner. Covers it with a
// diagonal stroke.
void HintContour::CoverCorner(engine::Mesh& mesh, bool isRight, bool isLower) const {
  constexpr int LastCell = GridSize - 1;
  if (!Contains(isRight ? LastCell : 0, isLower ? LastCell : 0)) return;
  const base::Rect board = node().LocalRect();
  const base::Vec2 corner{isRight ? board.Max().x : board.x, isLower ? board.y : board.Max().y};
  // The distance from the corner at which the diagonal touches the rounded frame
  const float cutOff = _cornerRadius * (2 - std::numbers::sqrt2_v<float>);
  const base::Vec2 besideCorner = corner + base::Vec2{isRight ? -cutOff : cutOff, 0};
  const base::Vec2 aboveOrBelowCorner = corner + base::Vec2{0, isLower ? cutOff : -cutOff};
  const float worldWidth = _width * std::abs(node().WorldScale().x);
  const std::uint32_t colour = GetColour().ToRgba8();
  mesh.strokes.push_back({besideCorner, aboveOrBelowCorner, worldWidth, colour, colour});
}

// Adds one stroke for each series of neighbouring edges.
void HintContour::AddEdges(engine::Mesh& mesh, Axis direction, int line) const {
  const base::Rect board = node().LocalRect();
  const float cellSize = board.width / GridSize;
  const std::uint32_t colour = GetColour().ToRgba8();
  const float worldWidth = _width * std::abs(node().WorldScale().x);
  const auto findPoint = [&](float cell) {
    const float lineOffset = static_cast<float>(line) * cellSize;
    const float cellOffset = std::clamp<float>(cell, 0, GridSize) * cellSize;
    return direction == Axis::Horizontal ? base::Vec2{board.x + cellOffset, board.Max().y - lineOffset}
                                         : base::Vec2{board.x + lineOffset, board.Max().y - cellOffset};
  };
  const auto addStroke = [&](float start, float end) {
    mesh.strokes.push_back({findPoint(start), findPoint(end), worldWidth, colour, colour});
  };
  constexpr int BoxSize = 3;
  constexpr float SignGap = 0.42f;  // as a fraction of the cell's size
  const bool hasGaps = _hasSigns && line % BoxSize != 0;
  // Extend both ends by half the width, so that the strokes form closed corners.
  const float extension = _width / 2 / cellSize;
  std::optional<float> start;
  for (int cell = 0; cell <= GridSize; ++cell) {
    const auto position = static_cast<float>(cell);
    const bool isEdge = cell < GridSize && IsEdge(direction, line, cell);
    if (isEdge && !start) start = position - extension;
    if (isEdge && hasGaps) {
      addStroke(*start, position + (1 - SignGap) / 2);
      start = position + (1 + SignGap) / 2;
    }
    if (!isEdge && start) {
      addStroke(*start, position + extension);
      start.reset();
    }
  }
}

}  // namespace game
