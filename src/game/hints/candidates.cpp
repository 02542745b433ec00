#include "game/hints/candidates.h"

#include "game/hints/bits.h"

namespace game {

void Candidates::ReadPlaces() {
  places = {};
  for (int cell = 0; cell < GridCells; ++cell) {
    const auto& zones = grid.zonesOfCell[cell];
    const auto& inZone = grid.placeInZone[cell];
    for (int digit : Bits(masks[cell]))
      for (int order = 0; order < 3; ++order) places[zones[order]][digit] |= 1 << inZone[order];
  }
}

}  // namespace game
