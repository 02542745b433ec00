// Contains the possible digits of each cell and, calculated from these, the possible positions of each digit
// in each row, column and box. With the positions, patterns can be found by comparing numbers of nine bits.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

struct Candidates {
  using Places = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};  // bit d stands for the digit d
  // Indexed by the number of the zone and the digit. Bit p stands for the cell at position p of the zone.
  std::array<Places, 3 * GridSize> places{};

  // Calculates `places` from `masks`. Call this after changing `masks`.
  void ReadPlaces();
};

}  // namespace game
