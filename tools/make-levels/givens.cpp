#include "tools/make-levels/givens.h"

#include <algorithm>
#include <vector>

#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

// Each of these functions returns the cell that is symmetric to `cell`: after half a turn of the board, or
// mirrored along one of its four axes.
constexpr std::array<int (*)(int), 5> Symmetries{
    [](int cell) { return 80 - cell; },
    [](int cell) { return cell / 9 * 9 + 8 - cell % 9; },
    [](int cell) { return (8 - cell / 9) * 9 + cell % 9; },
    [](int cell) { return cell % 9 * 9 + cell / 9; },
    [](int cell) { return (8 - cell % 9) * 9 + 8 - cell / 9; },
};

}  // namespace

void HideDigits(Level& level, int fewest, base::Random& random,
                const std::function<bool(const Level&)>& isGood) {
  // In half of all levels, the given digits form the usual pattern, which looks the same after half a turn.
  // In all others, the pattern is mirrored along a random axis.
  const auto partner = Symmetries[random.Range(0, 2) ? random.Range(1, 5) : 0];
  std::vector<int> order;
  for (int cell = 0; cell < 81; ++cell)
    if (partner(cell) >= cell) order.push_back(cell);
  random.Shuffle(order);

  const auto give = [&](int cell, bool isGiven) {
    level.isGiven[cell] = level.isGiven[partner(cell)] = isGiven;
  };
  level.isGiven.fill(true);

  // Hide the first cells all at once. This nearly always works, and is faster than checking them one by one.
  std::size_t next = std::min(18, (81 - fewest) / 2);
  for (std::size_t i = 0; i < next; ++i) give(order[i], false);
  if (!isGood(level)) {
    level.isGiven.fill(true);
    next = 0;
  }
  for (int givens = level.CountGivens(); next < order.size(); ++next) {
    const int cell = order[next];
    const int hidden = cell == partner(cell) ? 1 : 2;
    if (givens - hidden < fewest) continue;
    give(cell, false);
    if (isGood(level))
      givens -= hidden;
    else
      give(cell, true);
  }
}

bool IsSymmetric(const Level& level) {
  return std::ranges::any_of(Symmetries, [&](auto partner) {
    for (int cell = 0; cell < 81; ++cell)
      if (level.isGiven[cell] != level.isGiven[partner(cell)]) return false;
    return true;
  });
}

bool HasEmptyBox(const Level& level) {
  std::array<int, 9> givens{};
  for (int cell = 0; cell < 81; ++cell) givens[BoxOf(cell)] += level.isGiven[cell];
  return std::ranges::count(givens, 0) > 0;
}

}  // namespace make_levels
