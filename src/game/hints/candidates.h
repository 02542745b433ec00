// The possible digits of each cell and, derived from them, the possible positions of each digit in each row,
// column and box. With the positions, patterns can be found by comparing nine-bit masks.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

struct Candidates {
  using Places = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};  // bit d stands for the digit d
  // `places[zone][digit]`: bit p is set if the digit is possible at position p of the zone.
  std::array<Places, 3 * GridSize> places{};

  // Calculates `places` from `masks`. Call this after changing `masks`.
  void ReadPlaces();
};

}  // namespace game
