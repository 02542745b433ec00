// The possible digits of each cell, and the possible positions of each digit in each row, column and box.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

// The digits that each row, column and box already contains.
class TakenDigits {
 public:
  explicit TakenDigits(const std::array<int, GridCells>& cells) {
    for (int cell = 0; cell < GridCells; ++cell)
      for (int zoneIndex : grid.zonesOfCell[cell]) _digitsOfZone[zoneIndex] |= 1 << cells[cell];
  }
  int FindPossibleDigits(int emptyCell) const {
    const auto& [box, column, row] = grid.zonesOfCell[emptyCell];
    return AllDigitsMask & ~(_digitsOfZone[box] | _digitsOfZone[column] | _digitsOfZone[row]);
  }

 private:
  std::array<int, 3 * GridSize> _digitsOfZone{};
};

struct Candidates {
  using PositionMasks = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};  // bit d stands for the digit d
  // `positions[zone][digit]`: bit p is set if the digit is possible at position p of the zone.
  std::array<PositionMasks, 3 * GridSize> positions{};

  // Call this after changing `masks`.
  void UpdatePositions();
};

}  // namespace game
