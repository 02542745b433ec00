#include "game/hints/step_solver.h"

#include <gtest/gtest.h>

#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

// Steps until the board is full; every one has to change it, and every digit has to be the solution.
void SolveByHints(StepSolver& solver, const testing::Puzzle& puzzle) {
  for (int steps = 0; const SmartHintSolution* step = solver.FindNextStep(); ++steps) {
    const HintBoard before = solver.Board();
    solver.ApplyStep(*step);
    const HintBoard& after = solver.Board();
    ASSERT_FALSE(before.cells == after.cells && before.edits == after.edits) << ToString(step->Type);
    ASSERT_LT(steps, 1000);
  }
  EXPECT_EQ(solver.Board().cells, puzzle.solution);
}

TEST(StepSolver, SolvesWholeBoardsByHintsAlone) {
  base::Random random(1);
  StepSolver solver;
  for (int i = 0; i < 100; ++i) {
    const testing::Puzzle puzzle = testing::MakePuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    ASSERT_NO_FATAL_FAILURE(SolveByHints(solver, puzzle)) << "puzzle " << i;
  }
}

}  // namespace
}  // namespace game
