// Solves a puzzle step by step with the techniques of the game's hints, to find out how difficult the puzzle
// is.
//
//   StepSolver solver;
//   std::array<int, HintSolutionCount> counts{};
//   solver.Start(solution, givens);  // 81 digits each, row by row; in `givens`, 0 means no given digit
//   while (const SmartHintSolution* step = solver.FindNextStep()) {
//     ++counts[static_cast<int>(step->Type)];
//     solver.ApplyStep(*step);
//   }
//
// A step of the type `free_cell` means that no technique could be applied, so a digit was taken from the
// solution. Reuse the solver for many puzzles to save memory allocations, but only in one thread.
#pragma once

#include <span>

#include "game/hints/hint_board.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"

namespace game {

class StepSolver {
 public:
  void Start(std::span<const int> solution, std::span<const int> givens) {
    _board = HintBoard(solution, givens);
  }

  // Returns null if no technique applies. With `AllTechniques`, this means that the board is full. The result
  // is valid until the next search.
  const SmartHintSolution* FindNextStep(std::span<const HintSolution> techniques = AllTechniques);
  void ApplyStep(const SmartHintSolution& step);

  HintBoard& Board() { return _board; }

 private:
  HintBoard _board;
  SmartHintProvider _provider;
};

}  // namespace game
