// Positions of the cells on a 9 × 9 board.
#pragma once

#include <functional>
#include <vector>

namespace make_levels {

constexpr int BoxOf(int cell) {
  return cell / 27 * 3 + cell % 9 / 3;
}

// Returns the neighbours of a cell: those above, to the left, to the right and below. Cells at the edge of
// the board have fewer than four.
std::vector<int> Neighbours(int cell);

// Returns true if the cells for which `isInside` returns true form one connected area.
bool IsInOnePiece(const std::function<bool(int cell)>& isInside);

}  // namespace make_levels
