// Calculates the positions of the math puzzle's grid and its cells, and of the bank, the area with the
// unplaced number tiles.
#pragma once

#include <vector>

#include "base/geometry.h"

namespace game {
class EquationGrid;
}

namespace math {

// The path around the grid's cells is this much wider than the cells on each side, as a fraction of a cell's
// side.
constexpr float PathMargin = 0.08f;

struct MathScreen {
  base::Vec2 SafeSize;
  float HeightBelowSafeArea = 0;
  float BannerHeight = 0;  // height of the advertisement at the bottom of the screen
  // Height of the text or buttons at the bottom of the screen. They are narrow and in the middle, so they
  // need no space of their own if the tray is on the right.
  float FooterHeight = 0;
  bool IsTablet = false;
};

// `FieldCentre`, `Slots`, `FreePlaces` and `Tray` are relative to the centre of the safe area. The y axis
// points up.
struct MathLayout {
  base::Vec2 FieldCentre;
  float FieldSide = 0;
  float TileSide = 0;
  std::vector<base::Vec2> Slots;  // the centres of the tiles in the bank
  // The centres of the places beside the last row of tiles, if that row is shorter than the others and in
  // line with them.
  std::vector<base::Vec2> FreePlaces;
  base::Rect Tray;                // the ground below the bank; may continue below the screen
  float CellSide = 0;             // includes the gap between two cells
  std::vector<base::Vec2> Cells;  // the centres of all cells, relative to FieldCentre
};

MathLayout CalculateMathLayout(const MathScreen& screen, const game::EquationGrid& grid);

}  // namespace math
