#include "tools/make-levels/grid.h"

#include <algorithm>

namespace make_levels {

std::vector<int> Neighbours(int cell) {
  std::vector<int> neighbours;
  if (cell >= 9) neighbours.push_back(cell - 9);
  if (cell % 9 > 0) neighbours.push_back(cell - 1);
  if (cell % 9 < 8) neighbours.push_back(cell + 1);
  if (cell < 72) neighbours.push_back(cell + 9);
  return neighbours;
}

bool IsInOnePiece(const std::function<bool(int cell)>& isInside) {
  std::vector<int> inside;
  for (int cell = 0; cell < 81; ++cell)
    if (isInside(cell)) inside.push_back(cell);
  if (inside.empty()) return true;

  std::vector<int> reached{inside.front()};
  for (std::size_t i = 0; i < reached.size(); ++i)
    for (int next : Neighbours(reached[i]))
      if (isInside(next) && std::ranges::find(reached, next) == reached.end()) reached.push_back(next);
  return reached.size() == inside.size();
}

}  // namespace make_levels
