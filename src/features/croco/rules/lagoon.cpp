#include "features/croco/rules/lagoon.h"

#include <algorithm>

namespace croco {

namespace {
bool FacesLeft(std::span<const int> runLengths, int crocodileIndex) {
  bool facesLeft = true;
  if (runLengths.empty()) return facesLeft;
  std::size_t run = 0;
  int indexInRun = crocodileIndex;
  while (runLengths[run] > 0 && indexInRun >= runLengths[run]) {
    indexInRun -= runLengths[run];
    facesLeft = !facesLeft;
    const bool isLastRun = run + 1 == runLengths.size();
    if (!isLastRun) ++run;
  }
  return facesLeft;
}

// If there are more figures than the line has positions, the additional ones share these positions.
base::Vec2 GetPositionOnLine(const LinePattern& line, int figureIndex, int figuresCount) {
  const int capacity = static_cast<int>(line.Variants.size());
  const int figuresOnLine = std::clamp(figuresCount, 1, capacity);
  const std::vector<base::Vec2>& positions = line.Variants[static_cast<std::size_t>(figuresOnLine - 1)];
  return positions[static_cast<std::size_t>(figureIndex) % positions.size()];
}
}  // namespace

// Arranges the crocodiles in a zigzag, from bottom to top. Whenever the path reaches the left or right edge,
// it has two crocodiles there before it turns back. Opposite the upper one, there is room for an island:
//
//   ~ . C
//   . . C
//   . C .
//   C . ~
//   C . .
//   . C .    C: crocodile, ~: room for an island
Path CalculatePath(const PathRules& rules, int crocodilesCount, base::Vec2 crocodileSize,
                   float availableWidth) {
  const float width = std::min(rules.PreferredAreaWidth, availableWidth - 2 * rules.MinXOffsets);
  const float scale = width / rules.PreferredAreaWidth;
  const float rightEdge = (width - crocodileSize.x * scale) / 2, leftEdge = -rightEdge;
  const float columnWidth = 2 * rightEdge / static_cast<float>(rules.XPositions - 1);
  const float rowHeight = crocodileSize.y * scale + rules.SpaceYItems;
  const int firstIndexWithoutIsland = crocodilesCount - rules.DynamicIslandsLimiter;

  // The path starts in the second column from the right, and leads to the left.
  Path path{.Coefficient = scale};
  base::Vec2 position{rightEdge - columnWidth, rules.BottomOffset};
  float nextColumnOffset = -columnWidth;
  int columnsSinceTurn = 1;
  for (int index = 0; index < crocodilesCount; ++index) {
    path.Crocodiles.push_back({position, FacesLeft(rules.DirectionPattern, index)});
    position.y += rowHeight;
    const bool isAtEdge = columnsSinceTurn >= rules.XPositions - 1;
    if (isAtEdge) {
      // The path turns back at the edge. The next crocodile is directly above this one.
      nextColumnOffset = -nextColumnOffset;
      columnsSinceTurn = 0;
      const float oppositeEdge = position.x > 0 ? leftEdge : rightEdge;
      if (index < firstIndexWithoutIsland) path.IslandSpots.push_back({oppositeEdge, position.y});
    } else {
      position.x += nextColumnOffset;
      ++columnsSinceTurn;
    }
  }
  path.TotalHeight = position.y;
  return path;
}

Slot GetFinalPlayerPosition(std::span<const LinePattern> lines, float extraOffsetY, int figureIndex,
                            int figuresCount) {
  for (const LinePattern& line : lines) {
    const int capacity = static_cast<int>(line.Variants.size());
    const bool isFrontLine = &line == &lines.front();
    if (figureIndex < capacity)
      return {.Position = GetPositionOnLine(line, figureIndex, figuresCount), .IsInFront = isFrontLine};
    figureIndex -= capacity;
    figuresCount -= capacity;
  }
  const base::Vec2 positionOnLastLine = GetPositionOnLine(lines.back(), figureIndex, figuresCount);
  return {.Position = positionOnLastLine + base::Vec2{0, extraOffsetY}};
}

SceneHeights CalculateSceneHeights(float sceneHeight, float viewHeight, float maxSkySize) {
  const float extraHeight = std::max(0.f, viewHeight - sceneHeight);
  return {.Content = sceneHeight + extraHeight,
          .ExtraHeight = extraHeight,
          .Sky = std::min(extraHeight / 2, maxSkySize)};
}

float CalculateScrollPosition(float targetHeight, float contentHeight, float viewHeight) {
  return contentHeight > viewHeight
             ? std::clamp((targetHeight - viewHeight / 2) / (contentHeight - viewHeight), 0.f, 1.f)
             : 0;
}

}  // namespace croco
