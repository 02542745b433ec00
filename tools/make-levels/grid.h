// Positions of the cells on a 9 × 9 board. Cells are numbered row by row, from 0 to 80.
#pragma once

#include <functional>
#include <vector>

namespace make_levels {

// Added to a cell's index, these give the index of the cell to the right or below.
inline constexpr int StepRight = 1, StepDown = 9;

constexpr int RowOf(int cell) {
  return cell / 9;
}
constexpr int ColumnOf(int cell) {
  return cell % 9;
}
constexpr int BoxOf(int cell) {
  return RowOf(cell) / 3 * 3 + ColumnOf(cell) / 3;
}

// Returns the neighbours above, to the left, to the right and below. Cells at the edge have fewer than four.
std::vector<int> Neighbours(int cell);

// Returns true if the cells for which `isInside` returns true form one connected area.
bool IsConnected(const std::function<bool(int cell)>& isInside);

}  // namespace make_levels
