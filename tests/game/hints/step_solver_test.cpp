#include "game/hints/step_solver.h"

#include <gtest/gtest.h>

#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

using Counts = std::array<int, HintSolutionCount>;

// Solves the board with hints. Each hint must change the board, and the result must be the solution.
void SolveByHints(StepSolver& solver, Counts& used) {
  for (int steps = 0; const SmartHintSolution* step = solver.FindNextStep(); ++steps) {
    ++used[static_cast<int>(step->Type)];
    const HintBoard before = solver.Board();
    solver.ApplyStep(*step);
    const HintBoard& after = solver.Board();
    ASSERT_FALSE(before.cells == after.cells && before.edits == after.edits) << ToString(step->Type);
    ASSERT_LT(steps, 1000);
  }
  EXPECT_EQ(solver.Board().cells, solver.Board().solution);
}

TEST(StepSolver, SolvesWholeBoardsByHintsAlone) {
  base::Random random(1);
  StepSolver solver;
  Counts used{};
  for (int i = 0; i < 300; ++i) {
    const tests::Puzzle puzzle = tests::MakePuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    ASSERT_NO_FATAL_FAILURE(SolveByHints(solver, used)) << "puzzle " << i;
  }
  // All techniques must have been used, except guessing and the techniques that correct the player's
  // mistakes.
  for (HintSolution technique : AllTechniques) {
    const bool isNeeded = technique != HintSolution::incorrect_numbers && technique != HintSolution::notes &&
                          technique != HintSolution::free_cell;
    EXPECT_TRUE(!isNeeded || used[static_cast<int>(technique)] > 0) << ToString(technique);
  }
}

// The player may have entered wrong digits, and notes may be missing, wrong or incomplete.
TEST(StepSolver, LeadsOutOfAnyMess) {
  base::Random random(2);
  StepSolver solver;
  Counts used{};
  for (int i = 0; i < 300; ++i) {
    const tests::Puzzle puzzle = tests::MakePuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    HintBoard& board = solver.Board();
    for (int cell = 0; cell < GridCells; ++cell) {
      if (board.givens[cell]) continue;
      const int kind = random.Range(0, 10);
      if (kind == 0) board.cells[cell] = random.Range(1, 10);
      if (kind < 4) board.edits[cell] = 0;
      if (kind > 4) board.edits[cell] &= random.Range(0, 1024) & ~1;
      if (kind > 7) board.edits[cell] |= 1 << random.Range(1, 10);
    }
    ASSERT_NO_FATAL_FAILURE(SolveByHints(solver, used)) << "puzzle " << i;
  }
}

}  // namespace
}  // namespace game
