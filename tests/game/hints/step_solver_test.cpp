#include "game/hints/step_solver.h"

#include <gtest/gtest.h>

#include <set>

#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

using Counts = std::array<int, HintSolutionCount>;

// Solves the board with hints. Each hint must change the board, and the result must be the solution.
void SolveByHints(StepSolver& solver, Counts& hintsPerTechnique) {
  constexpr int MaxHints = 1000;
  for (int hintIndex = 0; const SmartHintSolution* hint = solver.FindNextStep(); ++hintIndex) {
    ASSERT_LT(hintIndex, MaxHints);
    ++hintsPerTechnique[static_cast<int>(hint->Type)];
    const HintBoard before = solver.Board();
    solver.ApplyStep(*hint);
    const HintBoard& after = solver.Board();
    ASSERT_TRUE(before.cells != after.cells || before.notes != after.notes) << ToString(hint->Type);
  }
  EXPECT_EQ(solver.Board().cells, solver.Board().solution);
}

TEST(StepSolver, SolvesRandomPuzzlesWithAllTechniques) {
  base::Random random(1);
  StepSolver solver;
  Counts hintsPerTechnique{};
  for (int puzzleIndex = 0; puzzleIndex < 300; ++puzzleIndex) {
    const tests::Puzzle puzzle = tests::CreateRandomPuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    ASSERT_NO_FATAL_FAILURE(SolveByHints(solver, hintsPerTechnique)) << "puzzle " << puzzleIndex;
  }
  // These techniques may remain unused. They correct the player's mistakes, or reveal a digit if no other
  // technique applies.
  using enum HintSolution;
  const std::set unusedTechniques{incorrect_numbers, notes, free_cell};
  for (const HintSolution technique : AllTechniques) {
    const bool isUsed = hintsPerTechnique[static_cast<int>(technique)] > 0;
    EXPECT_TRUE(isUsed || unusedTechniques.contains(technique)) << ToString(technique);
  }
}

// Enters random digits into some cells, and deletes and adds notes.
void AddRandomMistakes(HintBoard& board, base::Random& random) {
  constexpr int AllNotes = 0b11'1111'1110;
  for (int cell = 0; cell < GridCells; ++cell) {
    if (board.givens[cell]) continue;
    const int kind = random.Range(0, 10);
    const bool entersDigit = kind == 0;
    const bool clearsNotes = kind < 4;
    const bool removesSomeNotes = kind > 4;
    const bool addsNote = kind > 7;
    if (entersDigit) board.cells[cell] = random.Range(1, 10);
    if (clearsNotes) board.notes[cell] = 0;
    if (removesSomeNotes) board.notes[cell] &= random.Range(0, 1024) & AllNotes;
    if (addsNote) board.notes[cell] |= 1 << random.Range(1, 10);
  }
}

TEST(StepSolver, SolvesPuzzlesWithWrongDigitsAndNotes) {
  base::Random random(2);
  StepSolver solver;
  Counts hintsPerTechnique{};
  for (int puzzleIndex = 0; puzzleIndex < 300; ++puzzleIndex) {
    const tests::Puzzle puzzle = tests::CreateRandomPuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    AddRandomMistakes(solver.Board(), random);
    ASSERT_NO_FATAL_FAILURE(SolveByHints(solver, hintsPerTechnique)) << "puzzle " << puzzleIndex;
  }
}

}  // namespace
}  // namespace game
