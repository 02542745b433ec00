#include "game/solver/classic_solver.h"

#include <gtest/gtest.h>

#include <string>

#include "base/random.h"
#include "bench/game/solver/puzzles.h"

namespace game {
namespace {

// Returns false if the row, column or box of the cell already contains the digit.
bool IsDigitPossible(const Digits& board, int cell, int digit) {
  const int row = cell / 9, column = cell % 9;
  const int firstCellOfBox = row / 3 * 3 * 9 + column / 3 * 3;
  for (int i = 0; i < 9; ++i) {
    const int cellInRow = row * 9 + i, cellInColumn = i * 9 + column;
    const int cellInBox = firstCellOfBox + i / 3 * 9 + i % 3;
    for (const int neighbour : {cellInRow, cellInColumn, cellInBox})
      if (neighbour != cell && board[neighbour] == digit) return false;
  }
  return true;
}

// Counts the solutions by trying every digit in every empty cell.
int CountSolutionsByBruteForce(Digits& board, int limit, int cell = 0) {
  if (cell == 81) return 1;
  if (board[cell]) {
    const bool isPossible = IsDigitPossible(board, cell, board[cell]);
    return isPossible ? CountSolutionsByBruteForce(board, limit, cell + 1) : 0;
  }
  int solutions = 0;
  for (int digit = 1; digit <= 9 && solutions < limit; ++digit) {
    if (!IsDigitPossible(board, cell, digit)) continue;
    board[cell] = digit;
    solutions += CountSolutionsByBruteForce(board, limit - solutions, cell + 1);
  }
  board[cell] = 0;
  return solutions;
}

// Creates a solved board with shuffled digits and swapped rows, then clears random cells.
Digits CreateRandomPuzzle(base::Random& random, int clearedCells) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::array<int, 9> rows{0, 1, 2, 3, 4, 5, 6, 7, 8};
  random.Shuffle(digits);
  for (int band = 0; band < 9; band += 3) std::swap(rows[band], rows[band + random.Range(0, 3)]);
  Digits board;
  for (int cell = 0; cell < 81; ++cell) {
    const int row = rows[cell / 9], column = cell % 9;
    const int shiftOfRow = row % 3 * 3 + row / 3;
    board[cell] = digits[(shiftOfRow + column) % 9];
  }
  for (int i = 0; i < clearedCells; ++i) board[random.Range(0, 81)] = 0;
  return board;
}

TEST(ClassicSolver, CountsAsManySolutionsAsBruteForce) {
  constexpr int Limit = 30;
  base::Random random(7);
  int unsolvable = 0, unique = 0, ambiguous = 0;
  for (int i = 0; i < 1500; ++i) {
    Digits puzzle = CreateRandomPuzzle(random, random.Range(20, 65));
    const bool addsWrongDigit = i % 3 == 0;
    if (addsWrongDigit) puzzle[random.Range(0, 81)] = static_cast<std::uint8_t>(random.Range(1, 10));
    const int expected = CountSolutionsByBruteForce(puzzle, Limit);
    ASSERT_EQ(CountSolutions(puzzle, Limit), expected) << "puzzle " << i;
    if (expected == 0) ++unsolvable;
    if (expected == 1) ++unique;
    if (expected > 1) ++ambiguous;
  }
  EXPECT_GT(std::min({unsolvable, unique, ambiguous}), 100) << "the random puzzles are too similar";
}

TEST(ClassicSolver, ReturnsTheSolutionOfAPuzzle) {
  base::Random random(8);
  for (int i = 0; i < 100; ++i) {
    constexpr int ClearedCells = 0;
    const Digits solvedBoard = CreateRandomPuzzle(random, ClearedCells);
    Digits puzzle = solvedBoard;
    for (int cell = 0; cell < 81; ++cell) {
      puzzle[cell] = 0;
      const bool isAmbiguous = CountSolutions(puzzle) > 1;
      if (isAmbiguous) puzzle[cell] = solvedBoard[cell];
    }
    Digits solution;
    ASSERT_EQ(CountSolutions(puzzle, 2, &solution), 1);
    ASSERT_EQ(solution, solvedBoard);
  }
}

// These puzzles need so many guesses that the solver restarts its search. It then chooses its guesses in a
// different way.
TEST(ClassicSolver, SolvesPuzzlesThatMakeItRestart) {
  for (const std::string_view text : AdversePuzzles) {
    const Digits puzzle = ParseDigits(text).value();
    Digits solution;
    ASSERT_EQ(CountSolutions(puzzle, 2, &solution), 1) << text;
    EXPECT_EQ(CountSolutionsByBruteForce(solution, 2), 1) << text;
  }
}

// Clears one cell of each puzzle. The number of solutions must then be the number of solutions with a 1 in
// this cell, plus those with a 2, and so on.
TEST(ClassicSolver, CountsAllSolutionsOfPuzzlesThatMakeItRestart) {
  constexpr int NoLimit = 1'000'000;
  for (const std::string_view text : AdversePuzzles) {
    Digits puzzle = ParseDigits(text).value();
    std::uint8_t& changedCell = *std::ranges::max_element(puzzle);
    int solutionsWithAnyDigit = 0;
    for (std::uint8_t digit = 1; digit <= 9; ++digit) {
      changedCell = digit;
      solutionsWithAnyDigit += CountSolutions(puzzle, NoLimit);
    }
    changedCell = 0;
    EXPECT_EQ(CountSolutions(puzzle, NoLimit), solutionsWithAnyDigit) << text;
  }
}

TEST(ParseDigits, AcceptsOnlyCompleteBoards) {
  const std::string emptyBoard(81, '.');
  const std::string emptyCells80(80, '.');
  EXPECT_EQ(ParseDigits("0" + emptyCells80), Digits{});
  EXPECT_EQ(ParseDigits(emptyCells80 + "7")->back(), 7);
  for (const std::string& invalid : {emptyCells80, emptyBoard + ".", "x" + emptyCells80, std::string()})
    EXPECT_FALSE(ParseDigits(invalid)) << invalid;
}

}  // namespace
}  // namespace game
