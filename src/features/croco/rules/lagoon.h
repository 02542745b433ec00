// Where things stand in the lagoon: the zigzag of crocodiles, the lines of the flock, the sky and the view.
// Places count up from the middle of the scene's lower end.
#pragma once

#include <span>
#include <vector>

#include "base/geometry.h"

namespace croco {

// --- crocodiles
struct PathRules {
  std::vector<int> DirectionPattern{2, 3};  // how many in a row face one way; the last number repeats
  int XPositions = 3;                       // columns; two at least
  int DynamicIslandsLimiter = 1;            // no island beside so many last crocodiles
  float SpaceYItems = 6;
  float PreferredAreaWidth = 304;
  float MinXOffsets = 8;
  float BottomOffset = 128;
};

struct Path {
  struct Place {
    base::Vec2 Position;
    bool IsMirrored = false;
  };
  std::vector<Place> Crocodiles;  // from the lowest
  std::vector<base::Vec2> IslandSpots;
  float Coefficient = 1;  // below 1 on a narrow screen
  float TotalHeight = 0;
};
Path LayOutPath(const PathRules& rules, int crocodilesCount, base::Vec2 crocodileSize, float roomWidth);

// --- the flock
struct LinePattern {
  std::vector<std::vector<base::Vec2>> Variants;  // the places for one figure, for two, up to a full line
};

struct Slot {
  base::Vec2 Position;
  bool IsInFront = false;
};
// Those for whom no line has room stand on the last one again, `extraOffsetY` higher.
Slot GetFinalPlayerPosition(std::span<const LinePattern> lines, float extraOffsetY, int index, int amount);

// --- the view
struct SceneHeights {
  float Content = 0;
  float Spare = 0;  // of a view that is higher than the scene: the sky, and more water below
  float Sky = 0;
};
SceneHeights FitHeights(float needed, float view, float maxSkySize);
float ScrollPositionFor(float height, float content, float view);  // that centres it; 0 is the lower end

}  // namespace croco
