/*
 * Finds the cells that share an edge with a cell, and uses this to test whether a set of cells
 * hangs together.
 */
#include "tools/make-levels/grid.h"

#include <algorithm>

namespace make_levels {

std::vector<int> Neighbours(int cell) {
  std::vector<int> neighbours;
  if (RowOf(cell) > 0) neighbours.push_back(cell - StepDown);
  if (ColumnOf(cell) > 0) neighbours.push_back(cell - StepRight);
  if (ColumnOf(cell) < 8) neighbours.push_back(cell + StepRight);
  if (RowOf(cell) < 8) neighbours.push_back(cell + StepDown);
  return neighbours;
}

bool IsConnected(const std::function<bool(int cell)>& isInside) {
  std::vector<int> area;
  for (int cell = 0; cell < 81; ++cell)
    if (isInside(cell)) area.push_back(cell);
  if (area.empty()) return true;

  std::vector<int> reachedCells{area.front()};
  // The list grows while it is read, so the search spreads from the first cell until nothing new
  // turns up. It needs an index, because push_back can invalidate iterators.
  for (std::size_t i = 0; i < reachedCells.size(); ++i)
    for (int neighbour : Neighbours(reachedCells[i])) {
      const bool isReached = std::ranges::find(reachedCells, neighbour) != reachedCells.end();
      if (isInside(neighbour) && !isReached) reachedCells.push_back(neighbour);
    }
  return reachedCells.size() == area.size();
}

}  // namespace make_levels
