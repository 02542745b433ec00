#include "features/math/screens/meadow.h"

#include <algorithm>
#include <limits>
#include <span>

#include "base/random.h"

namespace math {

namespace {
// A row of the picture.
struct Row {
  int count;          // how many plants the row shows
  float top, height;  // as fractions of the picture's height
  base::Vec2 size;    // of a plant, in cells
};
constexpr float PictureHeight = 180;
constexpr Row Animals{.count = 4, .top = 0, .height = 84 / PictureHeight, .size = {3.5f, 2.625f}};
constexpr Row LargePlants{
    .count = 7, .top = 84 / PictureHeight, .height = 64 / PictureHeight, .size = {2, 2}};
constexpr Row SmallPlants{
    .count = 14, .top = 148 / PictureHeight, .height = 32 / PictureHeight, .size = {1, 1}};
constexpr Row TinyPlants{
    .count = 14, .top = 148 / PictureHeight, .height = 32 / PictureHeight, .size = {0.65f, 0.65f}};

base::Rect GetPartOfPicture(const Row& row, int plant) {
  const float width = 1 / static_cast<float>(row.count);
  return {width * static_cast<float>(plant % row.count), row.top, width, row.height};
}

// The place of a plant in a group.
struct Place {
  Row row;
  base::Vec2 corner;  // the plant's lower left corner, in cells from that of the group
};
constexpr Place OneAnimal[] = {{Animals, {0.15f, 0.2f}}};
constexpr Place ThreePlants[] = {
    {LargePlants, {1.35f, 0.35f}}, {LargePlants, {0, 0.1f}}, {SmallPlants, {1.5f, 0}}};
constexpr Place TwoPlants[] = {{LargePlants, {0, 0.2f}}, {SmallPlants, {1.5f, 0}}};
constexpr Place ThreeTinyPlants[] = {{TinyPlants, {0.45f, 0}}, {TinyPlants, {0, 0}}, {TinyPlants, {0.9f, 0}}};

struct Group {
  std::span<const Place> places;  // from back to front
  base::Vec2 size;                // in cells
  float distance;                 // to the next group, in canvas units
  int maxCount;
  bool isFallback = false;  // only used if there is no space for any other group
};
constexpr int Unlimited = std::numeric_limits<int>::max();
constexpr Group Groups[] = {
    {.places = OneAnimal, .size = {3.8f, 2.9f}, .distance = 65, .maxCount = 1},
    {.places = ThreePlants, .size = {3.35f, 2.35f}, .distance = 113, .maxCount = Unlimited},
    {.places = TwoPlants, .size = {2.5f, 2.2f}, .distance = 113, .maxCount = Unlimited},
    // Large levels only have space for tiny groups.
    {.places = ThreeTinyPlants, .size = {1.55f, 0.65f}, .distance = 113, .maxCount = 2, .isFallback = true}};
}  // namespace

void Meadow::Plant(std::vector<base::Bounds> covered, float cellSide) {
  _covered = std::move(covered);
  _cellSide = cellSide;
  InvalidateMesh();
}

void Meadow::BuildMesh(engine::Mesh& mesh) {
  mesh.Clear();
  if (!GetPicture() || _cellSide <= 0) return;
  constexpr float TriesPerCell = 3;  // how often to look for a free place, for each cell of the meadow's area
  constexpr int Seed = 11;           // always the same, so that plants don't move when only a colour changes
  base::Random random(Seed);
  std::vector<base::Bounds> covered = _covered;
  const base::Rect area = node().LocalRect();
  const int tries = static_cast<int>(area.width * area.height / (_cellSide * _cellSide) * TriesPerCell);
  int plant = static_cast<int>(_covered.size());  // so that levels have different animals and plants
  for (const Group& group : Groups) {
    if (group.isFallback && covered.size() > _covered.size()) continue;
    const base::Vec2 size = group.size * _cellSide;
    const base::Vec2 distance{group.distance, group.distance};
    // Try random places, and skip those that aren't free.
    int count = 0;
    for (int i = 0; i < tries && count < group.maxCount; ++i) {
      const base::Vec2 corner{random.Range(area.x, area.Max().x - size.x),
                              random.Range(area.y, area.Max().y - size.y)};
      const base::Bounds bounds{corner, corner + size};
      const auto overlapsGroup = [&bounds](const base::Bounds& other) { return other.Overlaps(bounds); };
      if (std::ranges::any_of(covered, overlapsGroup)) continue;
      for (const auto& [row, cornerInGroup] : group.places) {
        const base::Vec2 plantCorner = corner + cornerInGroup * _cellSide;
        const base::Vec2 plantSize = row.size * _cellSide;
        mesh.AddQuad({plantCorner.x, plantCorner.y, plantSize.x, plantSize.y}, GetPartOfPicture(row, plant),
                     GetColour());
        ++plant;
      }
      covered.push_back({bounds.low - distance, bounds.high + distance});
      ++count;
    }
  }
}

}  // namespace math
