/*
 * Rebuilds the digit positions of all zones from the cells' masks.
 */
#include "game/hints/candidates.h"

#include "game/hints/bits.h"

namespace game {

void Candidates::UpdatePositions() {
  // Clear the old bits first, because the loop below only adds bits.
  positions = {};
  for (int cell = 0; cell < GridCells; ++cell) {
    const auto& zonesOfCell = grid.zonesOfCell[cell];
    const auto& positionInZone = grid.positionInZone[cell];
    for (int digit : Bits(masks[cell]))
      for (std::size_t i = 0; i < zonesOfCell.size(); ++i)
        positions[zonesOfCell[i]][digit] |= 1 << positionInZone[i];
  }
}

}  // namespace game
