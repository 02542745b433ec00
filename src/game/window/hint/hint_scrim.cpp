#include "game/window/hint/hint_scrim.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace game {

namespace {
// The edges of all openings divide the tinted area into a grid.
struct GridLines {
  std::vector<float> x;
  std::vector<float> y;
};

GridLines FindGridLines(const base::Rect& area, const std::vector<base::Rect>& openings) {
  const base::Vec2 areaEnd = area.Max();
  GridLines lines{.x = {area.x, areaEnd.x}, .y = {area.y, areaEnd.y}};
  for (const base::Rect& opening : openings) {
    for (const float x : {opening.x, opening.Max().x}) lines.x.push_back(std::clamp(x, area.x, areaEnd.x));
    for (const float y : {opening.y, opening.Max().y}) lines.y.push_back(std::clamp(y, area.y, areaEnd.y));
  }
  std::ranges::sort(lines.x);
  std::ranges::sort(lines.y);
  return lines;
}
}  // namespace

std::vector<base::Rect> HintScrim::FindOpenings() const {
  std::vector<base::Rect> openings;
  for (const auto& openingNode : _openingNodes)
    if (openingNode) openings.push_back(openingNode->BoundsIn(node()));
  return openings;
}

void HintScrim::OnFollow() {
  if (FindOpenings() != _drawnOpenings) InvalidateMesh();
}

bool HintScrim::IsOpen(base::Vec2 point) const {
  return std::ranges::any_of(_drawnOpenings,
                             [&](const base::Rect& opening) { return opening.Contains(point); });
}

// Draws the tinted area as a grid of rectangles and leaves out those inside an opening.
void HintScrim::BuildMesh(engine::Mesh& mesh) {
  _drawnOpenings = FindOpenings();
  const GridLines lines = FindGridLines(node().LocalRect(), _drawnOpenings);
  for (std::size_t row = 0; row + 1 < lines.y.size(); ++row)
    if (lines.y[row] < lines.y[row + 1]) AddTintedRow(mesh, lines.x, lines.y[row], lines.y[row + 1]);
}

// Merges neighbouring rectangles, so that there are no visible gaps between them.
void HintScrim::AddTintedRow(engine::Mesh& mesh, const std::vector<float>& columns, float bottom,
                             float top) const {
  const float height = top - bottom;
  const auto addTintedRectangle = [&](float left, float right) {
    constexpr base::Rect WholePicture{0, 0, 1, 1};
    if (left < right) mesh.AddQuad({left, bottom, right - left, height}, WholePicture, GetColour());
  };
  float tintedStart = columns.front();
  for (std::size_t column = 0; column + 1 < columns.size(); ++column) {
    const float left = columns[column];
    const float right = columns[column + 1];
    const base::Vec2 centre{(left + right) / 2, bottom + height / 2};
    const bool isInOpening = left != right && IsOpen(centre);
    if (!isInOpening) continue;
    addTintedRectangle(tintedStart, left);
    tintedStart = right;
  }
  addTintedRectangle(tintedStart, columns.back());
}

}  // namespace game
