// The possible digits of each cell and, derived from them, the possible positions of each digit in each row,
// column and box. With the positions, patterns can be found by comparing nine-bit masks.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

struct Candidates {
  using PositionMasks = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};  // bit d stands for the digit d
  // `positions[zone][digit]`: bit p is set if the digit is possible at position p of the zone.
  std::array<PositionMasks, 3 * GridSize> positions{};

  // Calculates `positions` from `masks`. Call this after changing `masks`.
  void UpdatePositions();
};

}  // namespace game
