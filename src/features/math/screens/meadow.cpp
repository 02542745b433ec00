#include "features/math/screens/meadow.h"

#include <algorithm>

#include "base/random.h"

namespace math {

namespace {
// A row of the picture. Lengths are in cells.
struct Row {
  int count;           // how many plants the row shows
  float top, height;   // as fractions of the picture's height
  float side;          // of a plant
  float distance;      // to the next plant
  float triesPerCell;  // how often to look for a free place, for each cell of the meadow's area
};
constexpr Row LargePlants{
    .count = 6, .top = 0, .height = 2 / 3.0f, .side = 2, .distance = 1, .triesPerCell = 3};
constexpr Row SmallPlants{
    .count = 12, .top = 2 / 3.0f, .height = 1 / 3.0f, .side = 1, .distance = 0.7f, .triesPerCell = 2};
}  // namespace

void Meadow::Plant(std::vector<base::Bounds> covered, float cellSide) {
  _covered = std::move(covered);
  _cellSide = cellSide;
  InvalidateMesh();
}

void Meadow::BuildMesh(engine::Mesh& mesh) {
  mesh.Clear();
  if (!GetPicture() || _cellSide <= 0) return;
  constexpr int Seed = 11;  // always the same, so that plants don't move when only a colour changes
  base::Random random(Seed);
  std::vector<base::Bounds> covered = _covered;
  const base::Rect area = node().LocalRect();
  const float cellCount = area.width * area.height / (_cellSide * _cellSide);
  for (const Row& row : {LargePlants, SmallPlants}) {
    const float side = row.side * _cellSide;
    const base::Vec2 distance = base::Vec2{row.distance, row.distance} * _cellSide;
    const float width = 1 / static_cast<float>(row.count);
    int plant = 0;
    // Try random places, and skip those that aren't free.
    for (int tries = static_cast<int>(cellCount * row.triesPerCell); tries > 0; --tries) {
      const base::Vec2 corner{random.Range(area.x, area.Max().x - side),
                              random.Range(area.y, area.Max().y - side)};
      const base::Bounds place{corner, corner + base::Vec2{side, side}};
      const auto overlapsPlace = [&place](const base::Bounds& other) { return other.Overlaps(place); };
      if (std::ranges::any_of(covered, overlapsPlace)) continue;
      mesh.AddQuad({corner.x, corner.y, side, side},
                   {width * static_cast<float>(plant % row.count), row.top, width, row.height}, GetColour());
      covered.push_back({place.low - distance, place.high + distance});
      ++plant;
    }
  }
}

}  // namespace math
