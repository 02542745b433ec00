#include "game/hints/candidates.h"

#include "game/hints/bits.h"

namespace game {

void Candidates::UpdatePositions() {
  positions = {};
  for (int cell = 0; cell < GridCells; ++cell) {
    const auto& zoneIndexes = grid.zonesOfCell[cell];
    const auto& positionInZones = grid.positionInZone[cell];
    for (int digit : Bits(masks[cell]))
      for (int kindIndex = 0; kindIndex < 3; ++kindIndex)
        positions[zoneIndexes[kindIndex]][digit] |= 1 << positionInZones[kindIndex];
  }
}

}  // namespace game
