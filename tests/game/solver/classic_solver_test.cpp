#include "game/solver/classic_solver.h"

#include <gtest/gtest.h>

#include <string>

#include "base/random.h"
#include "bench/game/solver/puzzles.h"

namespace game {
namespace {

bool Fits(const Digits& board, int cell, int digit) {
  for (int i = 0; i < 9; ++i)
    for (int peer :
         {cell / 9 * 9 + i, i * 9 + cell % 9, (cell / 27 * 3 + i / 3) * 9 + cell % 9 / 3 * 3 + i % 3})
      if (peer != cell && board[peer] == digit) return false;
  return true;
}

// Counts the solutions by trying every digit in every empty cell.
int CountPlainly(Digits& board, int limit, int cell = 0) {
  if (cell == 81) return 1;
  if (board[cell]) return Fits(board, cell, board[cell]) ? CountPlainly(board, limit, cell + 1) : 0;
  int found = 0;
  for (int digit = 1; digit <= 9 && found < limit; ++digit) {
    if (!Fits(board, cell, digit)) continue;
    board[cell] = digit;
    found += CountPlainly(board, limit - found, cell + 1);
  }
  board[cell] = 0;
  return found;
}

// Creates a solved board with shuffled digits and swapped rows, then clears random cells.
Digits RandomPuzzle(base::Random& random, int holes) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::array<int, 9> rows{0, 1, 2, 3, 4, 5, 6, 7, 8};
  random.Shuffle(digits);
  for (int band = 0; band < 9; band += 3) std::swap(rows[band], rows[band + random.Range(0, 3)]);
  Digits board;
  for (int cell = 0; cell < 81; ++cell) {
    const int row = rows[cell / 9];
    board[cell] = digits[(row % 3 * 3 + row / 3 + cell % 9) % 9];
  }
  for (int i = 0; i < holes; ++i) board[random.Range(0, 81)] = 0;
  return board;
}

TEST(ClassicSolver, CountsAsManySolutionsAsTryingEverything) {
  base::Random random(7);
  std::array<int, 3> seen{};  // number of puzzles without a solution, with one, and with more
  for (int i = 0; i < 1500; ++i) {
    Digits puzzle = RandomPuzzle(random, random.Range(20, 65));
    if (i % 3 == 0) puzzle[random.Range(0, 81)] = static_cast<std::uint8_t>(random.Range(1, 10));
    const int expected = CountPlainly(puzzle, 30);
    ASSERT_EQ(CountSolutions(puzzle, 30), expected) << "puzzle " << i;
    ++seen[std::min(expected, 2)];
  }
  for (int count : seen) EXPECT_GT(count, 100);
}

TEST(ClassicSolver, AnswersTheSolutionOfAPuzzle) {
  base::Random random(8);
  for (int i = 0; i < 100; ++i) {
    const Digits full = RandomPuzzle(random, 0);
    Digits puzzle = full;
    for (int cell = 0; cell < 81; ++cell) {
      puzzle[cell] = 0;
      if (CountSolutions(puzzle) > 1) puzzle[cell] = full[cell];
    }
    Digits solution;
    ASSERT_EQ(CountSolutions(puzzle, 2, &solution), 1);
    ASSERT_EQ(solution, full);
  }
}

// These puzzles need so many guesses that the solver restarts its search. It then chooses its guesses in a
// different way.
TEST(ClassicSolver, CountsRightWhenItStartsAgain) {
  for (const std::string_view text : AdversePuzzles) {
    Digits puzzle = *ParseDigits(text);
    Digits solution;
    ASSERT_EQ(CountSolutions(puzzle, 2, &solution), 1);
    EXPECT_EQ(CountPlainly(solution, 2), 1);

    // Remove one of the given digits, which are part of the puzzle. The number of solutions must then be the
    // sum of the solutions for each possible digit in its cell.
    constexpr int All = 1'000'000;
    std::uint8_t& cell = *std::ranges::max_element(puzzle);
    int sum = 0;
    for (cell = 9; cell > 0; --cell) sum += CountSolutions(puzzle, All);
    EXPECT_EQ(CountSolutions(puzzle, All), sum) << text;
  }
}

TEST(ClassicSolver, ReadsOnlyWhole9x9Boards) {
  const std::string open(81, '.');
  EXPECT_EQ(ParseDigits("0" + open.substr(1)), Digits{});
  EXPECT_EQ(ParseDigits(open.substr(1) + "7")->back(), 7);
  for (const std::string& text : {open.substr(1), open + ".", "x" + open.substr(1), std::string()})
    EXPECT_FALSE(ParseDigits(text)) << text;
}

}  // namespace
}  // namespace game
