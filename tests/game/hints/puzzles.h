// Creates random puzzles for tests and benchmarks. Each puzzle has exactly one solution and would have more
// if any of its given digits were missing.
#pragma once

#include <array>
#include <bit>
#include <numeric>

#include "base/random.h"

namespace game::tests {

struct Puzzle {
  std::array<int, 81> solution{};
  std::array<int, 81> givens{};
};

// Solves a puzzle by trying digits, starting with the empty cell that has the fewest possible digits.
class Filler {
 public:
  explicit Filler(const std::array<int, 81>& cells) : _cells(cells) {
    for (int cell = 0; cell < 81; ++cell)
      if (_cells[cell]) Toggle(cell, _cells[cell]);
  }

  // Counts the solutions, but stops at `limit`. The last solution is stored in `solution`.
  int Count(int limit, base::Random* random = nullptr) {
    const int cell = MostLimited();
    if (cell < 0) {
      solution = _cells;
      return 1;
    }
    std::array<int, 9> order{1, 2, 3, 4, 5, 6, 7, 8, 9};
    if (random) random->Shuffle(order);
    const unsigned digits = DigitsLeft(cell);
    int count = 0;
    for (int digit : order) {
      if (!(digits >> digit & 1) || count >= limit) continue;
      _cells[cell] = digit;
      Toggle(cell, digit);
      count += Count(limit - count, random);
      Toggle(cell, digit);
      _cells[cell] = 0;
    }
    return count;
  }

  std::array<int, 81> solution{};

 private:
  static int Box(int cell) { return cell / 27 * 3 + cell % 9 / 3; }
  unsigned DigitsLeft(int cell) const {
    return 0b11'1111'1110 & ~(_rows[cell / 9] | _columns[cell % 9] | _boxes[Box(cell)]);
  }
  void Toggle(int cell, int digit) {
    _rows[cell / 9] ^= 1 << digit;
    _columns[cell % 9] ^= 1 << digit;
    _boxes[Box(cell)] ^= 1 << digit;
  }
  int MostLimited() const {
    int best = -1;
    int fewest = 10;
    for (int cell = 0; cell < 81; ++cell) {
      if (_cells[cell]) continue;
      const int count = std::popcount(DigitsLeft(cell));
      if (count >= fewest) continue;
      best = cell;
      fewest = count;
    }
    return best;
  }

  std::array<int, 81> _cells;
  std::array<unsigned, 9> _rows{}, _columns{}, _boxes{};
};

inline Puzzle MakePuzzle(base::Random& random) {
  Puzzle puzzle;
  Filler filler(puzzle.givens);
  filler.Count(1, &random);
  puzzle.solution = filler.solution;
  puzzle.givens = puzzle.solution;
  std::array<int, 81> order{};
  std::iota(order.begin(), order.end(), 0);
  random.Shuffle(order);
  for (int cell : order) {
    puzzle.givens[cell] = 0;
    if (Filler(puzzle.givens).Count(2) != 1) puzzle.givens[cell] = puzzle.solution[cell];
  }
  return puzzle;
}

}  // namespace game::tests
