#include "tools/make-levels/full_board.h"

#include <algorithm>
#include <bit>
#include <vector>

#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

using game::Digits;

// Fills a board recursively. Always continues with the cell that has the fewest possible digits, and tries
// these digits in random order.
class Filler {
 public:
  Filler(const Regions& regions, base::Random& random) : _regions(regions), _random(random) {}

  bool Fill() {
    const int cell = FindCellWithFewestDigits();
    if (cell < 0) return true;
    if (--_stepsLeft < 0) return false;
    for (unsigned untried = PossibleDigits(cell); untried;) {
      unsigned digit = untried;
      for (int skip = _random.Range(0, std::popcount(untried)); skip > 0; --skip) digit &= digit - 1;
      digit &= -digit;
      untried &= ~digit;
      Toggle(cell, digit);
      board[cell] = static_cast<std::uint8_t>(std::countr_zero(digit) + 1);
      if (Fill()) return true;
      board[cell] = 0;
      Toggle(cell, digit);
    }
    return false;
  }

  Digits board{};

 private:
  unsigned PossibleDigits(int cell) const {
    return 0b111111111 & ~(_rows[cell / 9] | _columns[cell % 9] | _used[_regions[cell]]);
  }
  void Toggle(int cell, unsigned digit) {
    _rows[cell / 9] ^= digit;
    _columns[cell % 9] ^= digit;
    _used[_regions[cell]] ^= digit;
  }
  int FindCellWithFewestDigits() const {
    int best = -1;
    int fewest = 10;
    for (int cell = 0; cell < 81 && fewest > 1; ++cell) {
      if (board[cell]) continue;
      const int untried = std::popcount(PossibleDigits(cell));
      if (untried < fewest) {
        fewest = untried;
        best = cell;
      }
    }
    return best;
  }

  const Regions& _regions;
  base::Random& _random;
  std::array<unsigned, 9> _rows{}, _columns{}, _used{};
  int _stepsLeft = 5000;
};

}  // namespace

Regions SquareBoxes() {
  Regions boxes;
  for (int cell = 0; cell < 81; ++cell) boxes[cell] = static_cast<std::uint8_t>(BoxOf(cell));
  return boxes;
}

// Starts with square boxes. Then repeatedly exchanges a cell of one region for a cell of a neighbouring
// region, as long as both regions stay connected.
Regions RandomRegions(base::Random& random) {
  Regions regions = SquareBoxes();
  const auto isWhole = [&](int region) {
    return IsInOnePiece([&](int cell) { return regions[cell] == region; });
  };
  for (int swaps = 0; swaps < 60;) {
    const int out = random.Range(0, 81);
    const int in = random.Range(0, 81);
    const int from = regions[out];
    const int to = regions[in];
    const auto touches = [&](int cell, int region) {
      return std::ranges::any_of(Neighbours(cell), [&](int next) { return regions[next] == region; });
    };
    if (from == to || !touches(out, to) || !touches(in, from)) continue;
    std::swap(regions[out], regions[in]);
    if (isWhole(from) && isWhole(to))
      ++swaps;
    else
      std::swap(regions[out], regions[in]);
  }
  return regions;
}

std::optional<Digits> RandomSolution(const Regions& regions, base::Random& random) {
  Filler filler(regions, random);
  if (!filler.Fill()) return std::nullopt;
  return filler.board;
}

}  // namespace make_levels
