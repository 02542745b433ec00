#include "tools/make-levels/givens.h"

#include <algorithm>
#include <vector>

#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

// Each function returns a cell's counterpart in one kind of symmetry: a rotation by 180 degrees, or a
// reflection across one of the board's four axes.
constexpr std::array<int (*)(int), 5> Symmetries{
    [](int cell) { return 80 - cell; },
    [](int cell) { return RowOf(cell) * 9 + 8 - ColumnOf(cell); },
    [](int cell) { return (8 - RowOf(cell)) * 9 + ColumnOf(cell); },
    [](int cell) { return ColumnOf(cell) * 9 + RowOf(cell); },
    [](int cell) { return (8 - ColumnOf(cell)) * 9 + 8 - RowOf(cell); },
};

}  // namespace

void HideDigits(Level& level, int minGivens, base::Random& random,
                const std::function<bool(const Level&)>& isSuitable) {
  // In about half of all levels, the pattern of givens stays the same if the board is rotated by 180 degrees.
  // In the others, it is mirror-symmetric about a random axis.
  const auto findSymmetricCell = Symmetries[random.Range(0, 2) ? random.Range(1, 5) : 0];
  std::vector<int> cells;  // one of each pair of symmetric cells, in random order
  for (int cell = 0; cell < 81; ++cell)
    if (findSymmetricCell(cell) >= cell) cells.push_back(cell);
  random.Shuffle(cells);

  const auto setGiven = [&](int cell, bool isGiven) {
    level.isGiven[cell] = isGiven;
    level.isGiven[findSymmetricCell(cell)] = isGiven;
  };
  level.isGiven.fill(true);

  // Hide the first cells all at once, which is faster and usually works.
  std::size_t nextIndex = std::min(18, (81 - minGivens) / 2);
  for (std::size_t i = 0; i < nextIndex; ++i) setGiven(cells[i], false);
  if (!isSuitable(level)) {
    level.isGiven.fill(true);
    nextIndex = 0;
  }
  int givenCount = level.CountGivens();
  for (; nextIndex < cells.size(); ++nextIndex) {
    const int cell = cells[nextIndex];
    const int newlyHidden = cell == findSymmetricCell(cell) ? 1 : 2;
    if (givenCount - newlyHidden < minGivens) continue;
    setGiven(cell, false);
    if (isSuitable(level))
      givenCount -= newlyHidden;
    else
      setGiven(cell, true);
  }
}

bool IsSymmetric(const Level& level) {
  return std::ranges::any_of(Symmetries, [&](auto findSymmetricCell) {
    for (int cell = 0; cell < 81; ++cell)
      if (level.isGiven[cell] != level.isGiven[findSymmetricCell(cell)]) return false;
    return true;
  });
}

bool HasBoxWithoutGivens(const Level& level) {
  std::array<int, 9> givensInBoxes{};
  for (int cell = 0; cell < 81; ++cell)
    if (level.isGiven[cell]) ++givensInBoxes[BoxOf(cell)];
  return std::ranges::count(givensInBoxes, 0) > 0;
}

}  // namespace make_levels
