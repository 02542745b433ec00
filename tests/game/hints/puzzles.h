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
class BacktrackingSolver {
 public:
  explicit BacktrackingSolver(const std::array<int, 81>& cells) : _cells(cells) {
    for (int cell = 0; cell < 81; ++cell)
      if (_cells[cell]) Toggle(cell, _cells[cell]);
  }

  // Counts the solutions, but stops at `limit`. The last solution is stored in `solution`.
  int CountSolutions(int limit, base::Random* random = nullptr) {
    const int cell = FindMostLimitedCell();
    if (cell < 0) {
      solution = _cells;
      return 1;
    }
    std::array<int, 9> order{1, 2, 3, 4, 5, 6, 7, 8, 9};
    if (random) random->Shuffle(order);
    const unsigned digits = PossibleDigits(cell);
    int count = 0;
    for (int digit : order) {
      if (!(digits >> digit & 1) || count >= limit) continue;
      _cells[cell] = digit;
      Toggle(cell, digit);
      count += CountSolutions(limit - count, random);
      Toggle(cell, digit);
      _cells[cell] = 0;
    }
    return count;
  }

  std::array<int, 81> solution{};

 private:
  static int Box(int cell) { return cell / 27 * 3 + cell % 9 / 3; }
  unsigned PossibleDigits(int cell) const {
    return 0b11'1111'1110 & ~(_rows[cell / 9] | _columns[cell % 9] | _boxes[Box(cell)]);
  }
  void Toggle(int cell, int digit) {
    _rows[cell / 9] ^= 1 << digit;
    _columns[cell % 9] ^= 1 << digit;
    _boxes[Box(cell)] ^= 1 << digit;
  }
  // Returns -1 if no cell is empty.
  int FindMostLimitedCell() const {
    int mostLimitedCell = -1;
    int fewest = 10;
    for (int cell = 0; cell < 81; ++cell) {
      if (_cells[cell]) continue;
      const int count = std::popcount(PossibleDigits(cell));
      if (count >= fewest) continue;
      mostLimitedCell = cell;
      fewest = count;
    }
    return mostLimitedCell;
  }

  std::array<int, 81> _cells;
  std::array<unsigned, 9> _rows{}, _columns{}, _boxes{};
};

// Fills an empty board at random. Then removes digits in random order, as long as the solution stays unique.
inline Puzzle CreateRandomPuzzle(base::Random& random) {
  Puzzle puzzle;
  BacktrackingSolver solver(puzzle.givens);
  solver.CountSolutions(1, &random);
  puzzle.solution = solver.solution;
  puzzle.givens = puzzle.solution;
  std::array<int, 81> shuffledCells{};
  std::iota(shuffledCells.begin(), shuffledCells.end(), 0);
  random.Shuffle(shuffledCells);
  for (int cell : shuffledCells) {
    puzzle.givens[cell] = 0;
    const bool isUnique = BacktrackingSolver(puzzle.givens).CountSolutions(2) == 1;
    if (!isUnique) puzzle.givens[cell] = puzzle.solution[cell];
  }
  return puzzle;
}

}  // namespace game::tests
