// Positions of the cells on a 9 × 9 board.
#pragma once

#include <functional>
#include <vector>

namespace make_levels {

constexpr int BoxOf(int cell) {
  return cell / 27 * 3 + cell % 9 / 3;
}

// Returns the cells above, to the left, to the right and below, as far as they exist.
std::vector<int> Neighbours(int cell);

// Returns whether the cells for which `isInside` returns true are connected.
bool IsInOnePiece(const std::function<bool(int cell)>& isInside);

}  // namespace make_levels
