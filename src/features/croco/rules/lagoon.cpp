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
  Path path{.Coefficient = width / rules.PreferredAreaWidth};
  const float maxX = (width - crocodileSize.x * path.Coefficient) / 2;
  const float rowHeight = crocodileSize.y * path.Coefficient + rules.SpaceYItems;
  const int firstIndexWithoutIsland = crocodilesCount - rules.DynamicIslandsLimiter;
  float columnStep = -2 * maxX / static_cast<float>(rules.XPositions - 1);
  base::Vec2 position{maxX + columnStep, rules.BottomOffset};
  for (int index = 0, column = 1; index < crocodilesCount; ++index) {
    path.Crocodiles.push_back({position, FacesLeft(rules.DirectionPattern, index)});
    position.y += rowHeight;
    ++column;
    const bool isAtEdge = column >= rules.XPositions;
    if (isAtEdge) {
      // The path turns back at the edge. The next crocodile is directly above this one.
      column = 0;
      columnStep = -columnStep;
      const float oppositeEdge = position.x > 0 ? -maxX : maxX;
      if (index < firstIndexWithoutIsland) path.IslandSpots.push_back({oppositeEdge, position.y});
    } else {
      position.x += columnStep;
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
