// Calculates positions on the croco quest's screen. The crocodiles' positions are relative to the middle of
// the scene's lower edge, and the players' positions to the place where their group stands.
#pragma once

#include <span>
#include <vector>

#include "base/geometry.h"

namespace croco {

// --- crocodiles
struct PathRules {
  std::vector<int> DirectionPattern{2, 3};  // how many in a row face the same way; the last number repeats
  int XPositions = 3;                       // columns, at least 2
  int DynamicIslandsLimiter = 1;            // this many crocodiles at the end have no island beside them
  float SpaceYItems = 6;
  float PreferredAreaWidth = 304;
  float MinXOffsets = 8;
  float BottomOffset = 128;
};

struct Path {
  struct CrocodilePose {
    base::Vec2 Position;
    bool IsMirrored = false;
  };
  std::vector<CrocodilePose> Crocodiles;  // from bottom to top
  std::vector<base::Vec2> IslandSpots;
  float Coefficient = 1;  // scale, below 1 on a narrow screen
  float TotalHeight = 0;
};
Path CalculatePath(const PathRules& rules, int crocodilesCount, base::Vec2 crocodileSize,
                   float availableWidth);

// --- the player and the bots
struct LinePattern {
  // Positions on one line: Variants[0] is for one figure, Variants[1] for two figures, and so on up to a full
  // line.
  std::vector<std::vector<base::Vec2>> Variants;
};

struct Slot {
  base::Vec2 Position;
  bool IsInFront = false;
};
// Returns the position of one of `figuresCount` figures. If the lines are full, the remaining figures are
// placed on the last line as well, but `extraOffsetY` higher.
Slot GetFinalPlayerPosition(std::span<const LinePattern> lines, float extraOffsetY, int figureIndex,
                            int figuresCount);

// --- scroll view
struct SceneHeights {
  float Content = 0;
  // How much taller the view is than the scene. The extra space is filled with sky at the top and water at
  // the bottom.
  float ExtraHeight = 0;
  float Sky = 0;
};
SceneHeights CalculateSceneHeights(float sceneHeight, float viewHeight, float maxSkySize);
// Returns the scroll position that brings `targetHeight` to the centre of the view. 0 is the lower end.
float CalculateScrollPosition(float targetHeight, float contentHeight, float viewHeight);

}  // namespace croco
