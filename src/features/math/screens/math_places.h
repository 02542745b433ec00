// Where the field and the tiles of the bank stand on each kind of screen.
#pragma once

#include <vector>

#include "base/geometry.h"

namespace math {

struct MathScreen {
  base::Vec2 SafeSize;
  float BannerHeight = 0;  // of the advertisement at its lower edge
  bool IsTablet = false;
  bool IsShortPhone = false;
};

// From the upper left corner of the safe area, y downwards.
struct MathPlaces {
  base::Vec2 FieldCentre;
  float FieldSide = 0;
  float TileSide = 0;
  std::vector<base::Vec2> Slots;  // their centres
};

MathPlaces PlaceFieldAndBank(const MathScreen& screen, int tiles);

}  // namespace math
