#include "features/croco/rules/lagoon.h"

#include <algorithm>

namespace croco {

namespace {
bool FacesLeft(std::span<const int> pattern, int crocodile) {
  bool isLeft = true;
  for (std::size_t run = 0; run < pattern.size(); run = std::min(run + 1, pattern.size() - 1)) {
    if (pattern[run] <= 0 || crocodile < pattern[run]) break;
    crocodile -= pattern[run];
    isLeft = !isLeft;
  }
  return isLeft;
}
}  // namespace

// Arranges the crocodiles in a zigzag. The path begins in the second column from the right and leads to the
// left. In the last column of a row, it continues with a second crocodile above the first one and then leads
// back. On the opposite side of this second crocodile, there is room for an island.
Path LayOutPath(const PathRules& rules, int crocodilesCount, base::Vec2 crocodileSize, float roomWidth) {
  const float width = std::min(rules.PreferredAreaWidth, roomWidth - 2 * rules.MinXOffsets);
  Path path{.Coefficient = width / rules.PreferredAreaWidth};
  const float half = (width - crocodileSize.x * path.Coefficient) / 2;
  float step = -2 * half / static_cast<float>(rules.XPositions - 1);
  base::Vec2 place{half + step, rules.BottomOffset};
  for (int index = 0, column = 1; index < crocodilesCount; ++index) {
    path.Crocodiles.push_back({place, FacesLeft(rules.DirectionPattern, index)});
    place.y += crocodileSize.y * path.Coefficient + rules.SpaceYItems;
    if (++column < rules.XPositions) {
      place.x += step;
      continue;
    }
    column = 0;
    step = -step;
    if (index < crocodilesCount - rules.DynamicIslandsLimiter)
      path.IslandSpots.push_back({place.x > 0 ? -half : half, place.y});
  }
  path.TotalHeight = place.y;
  return path;
}

Slot GetFinalPlayerPosition(std::span<const LinePattern> lines, float extraOffsetY, int index, int amount) {
  const auto placeOn = [&](const LinePattern& line) {
    const auto& places =
        line.Variants[std::clamp<std::size_t>(static_cast<std::size_t>(amount), 1, line.Variants.size()) - 1];
    return places[static_cast<std::size_t>(index) % places.size()];
  };
  for (const LinePattern& line : lines) {
    const int capacity = static_cast<int>(line.Variants.size());
    if (index < capacity) return {placeOn(line), &line == &lines.front()};
    index -= capacity;
    amount -= capacity;
  }
  return {placeOn(lines.back()) + base::Vec2{0, extraOffsetY}};
}

SceneHeights FitHeights(float needed, float view, float maxSkySize) {
  const float spare = std::max(0.f, view - needed);
  return {needed + spare, spare, std::min(spare / 2, maxSkySize)};
}

float ScrollPositionFor(float height, float content, float view) {
  return content > view ? std::clamp((height - view / 2) / (content - view), 0.f, 1.f) : 0;
}

}  // namespace croco
