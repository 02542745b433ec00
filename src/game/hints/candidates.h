// The digits that each cell may hold, and the same read from the zones: where in a zone a digit may go.
// With the second a pattern of cells is a matter of comparing nine-bit numbers.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

struct Candidates {
  using Places = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};         // bit d for digit d
  std::array<Places, 3 * GridSize> places{};  // [zone number][digit]: bit p for the zone's p-th cell

  // After the masks were written.
  void ReadPlaces();
};

}  // namespace game
