#include "features/math/screens/meadow.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <span>

namespace math {

namespace {
// A row of the picture. Its pieces are equally wide.
struct Row {
  int count;          // how many pieces the row shows
  float top, height;  // as fractions of the picture's height
  base::Vec2 size;    // of a piece, in cells
};
constexpr float PictureHeight = 216;
constexpr Row Animals{.count = 4, .top = 0, .height = 84 / PictureHeight, .size = {3.5f, 2.625f}};
constexpr Row RoundBeds{
    .count = 4, .top = 84 / PictureHeight, .height = 64 / PictureHeight, .size = {3.5f, 2}};
constexpr Row LongBed{
    .count = 7, .top = 148 / PictureHeight, .height = 68 / PictureHeight, .size = {2, 2.125f}};
constexpr float LongBedDepth = 12.0f / 68;  // the fraction of the long bed that is below the lower edge

base::Rect GetPartOfPicture(const Row& row, int piece) {
  const float width = 1 / static_cast<float>(row.count);
  return {width * static_cast<float>(piece % row.count), row.top, width, row.height};
}

// Returns the larger one of the horizontal and the vertical distance.
float GetDistance(const base::Bounds& a, const base::Bounds& b) {
  const base::Vec2 after = a.low - b.high, before = b.low - a.high;
  return std::max({after.x, after.y, before.x, before.y});
}

// Returns the places of the pieces of the long bed. They are equally large, fit below all equations and end
// at the edges of the area. Returns an empty vector if the plants would be tiny.
std::vector<base::Bounds> PlaceLongBed(const base::Rect& area, float bottom, float cellSide,
                                       std::span<const base::Bounds> covered) {
  constexpr float MaxScale = 0.8f, MinScale = 0.6f, Overlap = 0.25f;
  const float gap = cellSide * 0.08f;  // between the plants and an equation
  const base::Vec2 fullSize = LongBed.size * cellSide;
  float scale = MaxScale;
  for (const base::Bounds& other : covered)
    if (other.low.y > bottom - cellSide)
      scale = std::min(scale, (other.low.y - gap - bottom) / (fullSize.y * (1 - LongBedDepth)));
  if (scale < MinScale) return {};
  const float count = std::ceil((area.width / (fullSize.x * scale) - Overlap) / (1 - Overlap));
  const float width = area.width / (count * (1 - Overlap) + Overlap);
  const base::Vec2 size{width, width * fullSize.y / fullSize.x};
  std::vector<base::Bounds> places;
  for (int piece = 0; piece < static_cast<int>(count); ++piece) {
    const base::Vec2 corner{area.x + static_cast<float>(piece) * width * (1 - Overlap),
                            bottom - size.y * LongBedDepth};
    places.push_back({corner, corner + size});
  }
  return places;
}

// Returns the free place that is farthest from the covered areas and the edges, or std::nullopt if no place
// is free.
std::optional<base::Bounds> FindPlace(const base::Rect& area, base::Vec2 size, float step,
                                      std::span<const base::Bounds> covered) {
  std::optional<base::Bounds> best;
  float leastCrowded = std::numeric_limits<float>::max();
  const base::Vec2 lastCorner = area.Max() - size;
  for (float y = area.y + step; y < lastCorner.y; y += step)
    for (float x = area.x + step; x < lastCorner.x; x += step) {
      const base::Bounds place{{x, y}, {x + size.x, y + size.y}};
      const auto touches = [&place](const base::Bounds& other) { return GetDistance(place, other) <= 0; };
      if (std::ranges::any_of(covered, touches)) continue;
      float crowding = 0;
      const auto addDistance = [&crowding](float distance) { crowding += 1 / (distance * distance); };
      for (const float distance : {x - area.x, lastCorner.x - x, lastCorner.y - y}) addDistance(distance);
      for (const base::Bounds& other : covered) addDistance(GetDistance(place, other));
      if (crowding >= leastCrowded) continue;
      best = place;
      leastCrowded = crowding;
    }
  return best;
}
}  // namespace

void Meadow::Plant(std::vector<base::Bounds> covered, float bottom, float cellSide) {
  _covered = std::move(covered);
  _bottom = bottom;
  _cellSide = cellSide;
  InvalidateMesh();
}

void Meadow::ShowLongBed(bool isShown) {
  if (_isLongBedShown == isShown) return;
  _isLongBedShown = isShown;
  InvalidateMesh();
}

void Meadow::BuildMesh(engine::Mesh& mesh) {
  mesh.Clear();
  if (!GetPicture() || _cellSide <= 0) return;
  std::vector<base::Bounds> covered = _covered;
  const base::Vec2 distance{_cellSide, _cellSide};  // between two beds
  int piece = static_cast<int>(_covered.size());    // so that levels have different animals and plants
  const auto add = [&](const Row& row, const base::Bounds& place) {
    const base::Vec2 size = place.high - place.low;
    // A hidden bed keeps its place, so that the other plants and the animal don't change when it appears.
    if (&row != &LongBed || _isLongBedShown)
      mesh.AddQuad({place.low.x, place.low.y, size.x, size.y}, GetPartOfPicture(row, piece), GetColour());
    covered.push_back({place.low - distance, place.high + distance});
    ++piece;
  };
  base::Rect area = node().LocalRect();
  area.height = area.Max().y - _bottom;
  area.y = _bottom;
  const std::vector<base::Bounds> longBed = PlaceLongBed(area, _bottom, _cellSide, _covered);
  for (const base::Bounds& place : longBed) add(LongBed, place);
  const auto addIfPlaceIsFree = [&](const Row& row, float scale) {
    constexpr float Step = 0.2f;  // between the places to try, in cells
    if (const auto place = FindPlace(area, row.size * (scale * _cellSide), Step * _cellSide, covered))
      add(row, *place);
  };
  addIfPlaceIsFree(Animals, 1);
  addIfPlaceIsFree(RoundBeds, 1);
  if (longBed.empty()) addIfPlaceIsFree(RoundBeds, 1);
  // The small bed fits between four equations, so don't consider the places above all equations.
  constexpr float SmallBed = 0.72f;
  const auto getTop = [](const base::Bounds& other) { return other.high.y; };
  area.height = getTop(std::ranges::max(_covered, {}, getTop)) - _bottom;
  addIfPlaceIsFree(RoundBeds, SmallBed);
}

}  // namespace math
