// How the cells of a board lie to each other.
#pragma once

#include <functional>
#include <vector>

namespace make_levels {

constexpr int BoxOf(int cell) {
  return cell / 27 * 3 + cell % 9 / 3;
}

// Above, to the left, to the right, below.
std::vector<int> Neighbours(int cell);

// Whether one can go from any such cell to any other without leaving them.
bool IsInOnePiece(const std::function<bool(int cell)>& isInside);

}  // namespace make_levels
