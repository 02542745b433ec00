/*
 * Reads a puzzle from text or makes a random one, both by means of a backtracking search. The
 * search keeps the used digits of each row, column and box as bits, and undoes each try before the
 * next. Reading takes the first solution found, while making fills an empty grid and then clears
 * cells as long as one solution remains.
 */
#include "tests/game/hints/puzzles.h"

#include <bit>
#include <numeric>

namespace game::testing {
namespace {

// Plain search: the empty cell with the fewest digits left is tried first.
class Filler {
 public:
  explicit Filler(const std::array<int, 81>& cells) : _cells(cells) {
    for (int cell = 0; cell < 81; ++cell)
      if (_cells[cell]) Toggle(cell, _cells[cell]);
  }

  // Stops at `limit` solutions; the last one found stays in `solution`.
  int Count(int limit, base::Random* random = nullptr) {
    int best = -1;
    int bestDigits = 0;
    for (int cell = 0; cell < 81; ++cell) {
      if (_cells[cell]) continue;
      const int digits = 0b11'1111'1110 & ~(_rows[cell / 9] | _columns[cell % 9] | _boxes[Box(cell)]);
      // A cell with no digits left wins here, and the loop below then returns 0 at once, which
      // ends a dead branch early.
      if (best >= 0 && std::popcount(unsigned(digits)) >= std::popcount(unsigned(bestDigits))) continue;
      best = cell;
      bestDigits = digits;
    }
    if (best < 0) {
      solution = _cells;
      return 1;
    }
    std::array<int, 9> order{1, 2, 3, 4, 5, 6, 7, 8, 9};
    if (random) random->Shuffle(order);
    int count = 0;
    for (int digit : order) {
      if (!(bestDigits >> digit & 1) || count >= limit) continue;
      _cells[best] = digit;
      Toggle(best, digit);
      count += Count(limit - count, random);
      Toggle(best, digit);
      _cells[best] = 0;
    }
    return count;
  }

  std::array<int, 81> solution{};

 private:
  static int Box(int cell) { return cell / 27 * 3 + cell % 9 / 3; }
  // XOR both enters and removes a digit, so a digit given twice in a zone would cancel itself out.
  void Toggle(int cell, int digit) {
    _rows[cell / 9] ^= 1 << digit;
    _columns[cell % 9] ^= 1 << digit;
    _boxes[Box(cell)] ^= 1 << digit;
  }

  std::array<int, 81> _cells;
  std::array<int, 9> _rows{}, _columns{}, _boxes{};
};

}  // namespace

Puzzle ReadPuzzle(std::string_view text) {
  Puzzle puzzle;
  // The text needs at least 81 characters, row by row; those other than 1 to 9 mean an empty cell.
  for (int cell = 0; cell < 81; ++cell)
    if (text[cell] >= '1' && text[cell] <= '9') puzzle.givens[cell] = text[cell] - '0';
  Filler filler(puzzle.givens);
  filler.Count(1);
  puzzle.solution = filler.solution;
  return puzzle;
}

Puzzle MakePuzzle(base::Random& random) {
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

}  // namespace game::testing
