// Calculates the positions of the math puzzle's grid and of the bank, the area with the unplaced number
// tiles.
#pragma once

#include <vector>

#include "base/geometry.h"

namespace math {

struct MathScreen {
  base::Vec2 SafeSize;
  float BannerHeight = 0;  // height of the advertisement at the bottom of the screen
  bool IsTablet = false;
  bool IsShortPhone = false;
};

// All positions are relative to the upper left corner of the safe area. The y axis points down.
struct MathLayout {
  base::Vec2 FieldCentre;
  float FieldSide = 0;
  float TileSide = 0;
  std::vector<base::Vec2> Slots;  // the centres of the tiles in the bank
};

MathLayout CalculateMathLayout(const MathScreen& screen, int tileCount);

}  // namespace math
