// Solves a puzzle as a person does who keeps complete notes, hint by hint: for grading levels and for
// asking what a puzzle needs. It searches with the same techniques as the hints of a game.
//
//   StepSolver solver;
//   std::array<int, HintSolutionCount> counts{};
//   solver.Start(solution, givens);  // 81 digits each, row by row; a cell without a given is 0
//   while (const SmartHintSolution* step = solver.FindNextStep()) {
//     ++counts[static_cast<int>(step->Type)];
//     solver.ApplyStep(*step);
//   }
//
// `free_cell` among the steps means that no technique led on and a digit had to be told. One solver can
// start any number of puzzles one after another and then takes hardly any new memory; each thread needs its
// own.
#pragma once

#include <span>

#include "game/hints/hint_board.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"

namespace game {

class StepSolver {
 public:
  void Start(std::span<const int> solution, std::span<const int> givens) { _board.Start(solution, givens); }

  // None when the board is full. The step lasts until the next search.
  const SmartHintSolution* FindNextStep(std::span<const HintSolution> techniques = AllTechniques);
  void ApplyStep(const SmartHintSolution& step);

  // May be changed between steps.
  HintBoard& Board() { return _board; }

 private:
  HintBoard _board;
  SmartHintProvider _provider;
};

}  // namespace game
