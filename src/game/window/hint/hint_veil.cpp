#include "game/window/hint/hint_veil.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace game {

std::vector<base::Rect> HintVeil::Openings() const {
  std::vector<base::Rect> openings;
  for (const auto& window : _windows)
    if (window) openings.push_back(window->BoundsIn(node()));
  return openings;
}

void HintVeil::OnFollow() {
  if (Openings() != _drawn) InvalidateMesh();
}

// Draws the dark area as a grid of rectangles. The edges of all openings divide the area into these
// rectangles, so each one is either completely inside an opening or completely outside.
void HintVeil::BuildMesh(engine::Mesh& mesh) {
  _drawn = Openings();
  const base::Rect all = node().LocalRect();
  std::vector<float> columns{all.x, all.Max().x};
  std::vector<float> rows{all.y, all.Max().y};
  for (const base::Rect& opening : _drawn) {
    for (const float x : {opening.x, opening.Max().x}) columns.push_back(std::clamp(x, all.x, all.Max().x));
    for (const float y : {opening.y, opening.Max().y}) rows.push_back(std::clamp(y, all.y, all.Max().y));
  }
  std::sort(columns.begin(), columns.end());
  std::sort(rows.begin(), rows.end());

  const auto isOpen = [&](base::Vec2 point) {
    return std::any_of(_drawn.begin(), _drawn.end(),
                       [&](const base::Rect& each) { return each.Contains(point); });
  };
  for (std::size_t row = 0; row + 1 < rows.size(); ++row) {
    const float height = rows[row + 1] - rows[row];
    if (height <= 0) continue;
    const float middle = rows[row] + height / 2;
    // Merge neighbouring rectangles in a row, so that no gaps are visible between them.
    float start = columns[0];
    for (std::size_t column = 0; column + 1 < columns.size(); ++column) {
      const float end = columns[column + 1];
      if (end <= columns[column]) continue;
      const bool isLast = column + 2 == columns.size();
      const bool opens = isOpen({(columns[column] + end) / 2, middle});
      const float dark = opens ? columns[column] : end;
      if ((opens || isLast) && dark > start)
        mesh.AddQuad({start, rows[row], dark - start, height}, {0, 0, 1, 1}, GetColour());
      if (opens) start = end;
    }
  }
}

}  // namespace game
