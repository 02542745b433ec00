#include "game/window/hint/hint_veil.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace game {

std::vector<base::Rect> HintVeil::FindOpenings() const {
  std::vector<base::Rect> openings;
  for (const auto& window : _windows)
    if (window) openings.push_back(window->BoundsIn(node()));
  return openings;
}

void HintVeil::OnFollow() {
  if (FindOpenings() != _drawnOpenings) InvalidateMesh();
}

// Draws the dark area as a grid of rectangles. The edges of all openings divide the area into these
// rectangles, so each one is either completely inside an opening or completely outside.
void HintVeil::BuildMesh(engine::Mesh& mesh) {
  _drawnOpenings = FindOpenings();
  const base::Rect wholeArea = node().LocalRect();
  std::vector<float> columns{wholeArea.x, wholeArea.Max().x};
  std::vector<float> rows{wholeArea.y, wholeArea.Max().y};
  for (const base::Rect& opening : _drawnOpenings) {
    for (const float x : {opening.x, opening.Max().x})
      columns.push_back(std::clamp(x, wholeArea.x, wholeArea.Max().x));
    for (const float y : {opening.y, opening.Max().y})
      rows.push_back(std::clamp(y, wholeArea.y, wholeArea.Max().y));
  }
  std::sort(columns.begin(), columns.end());
  std::sort(rows.begin(), rows.end());

  const auto isOpen = [&](base::Vec2 point) {
    return std::any_of(_drawnOpenings.begin(), _drawnOpenings.end(),
                       [&](const base::Rect& each) { return each.Contains(point); });
  };
  for (std::size_t row = 0; row + 1 < rows.size(); ++row) {
    const float height = rows[row + 1] - rows[row];
    if (height <= 0) continue;
    const float middle = rows[row] + height / 2;
    // Merge neighbouring rectangles in a row, so that no gaps are visible between them.
    float darkStart = columns[0];
    for (std::size_t column = 0; column + 1 < columns.size(); ++column) {
      const float end = columns[column + 1];
      if (end <= columns[column]) continue;
      const bool isLast = column + 2 == columns.size();
      const bool isOpening = isOpen({(columns[column] + end) / 2, middle});
      const float darkEnd = isOpening ? columns[column] : end;
      if ((isOpening || isLast) && darkEnd > darkStart)
        mesh.AddQuad({darkStart, rows[row], darkEnd - darkStart, height}, {0, 0, 1, 1}, GetColour());
      if (isOpening) darkStart = end;
    }
  }
}

}  // namespace game
