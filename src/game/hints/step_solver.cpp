#include "game/hints/step_solver.h"

#include "game/hints/smart_hint_helper.h"

namespace game {

const SmartHintSolution* StepSolver::FindNextStep(std::span<const HintSolution> techniques) {
  return _provider.Prepare(_board).FindSolution(techniques);
}

void StepSolver::ApplyStep(const SmartHintSolution& step) {
  switch (step.Type) {
    case HintSolution::last_free_cell:
    case HintSolution::last_remaining_cell:
    case HintSolution::last_possible_number:
    case HintSolution::obvious_singles:
    case HintSolution::hidden_singles:
      _board.Place(SmartHintHelper::CoordToIndex(step.Cell), step.Num);
      break;
    case HintSolution::incorrect_numbers:
      _provider.ApplyIncorrectNumbers(step.NotesForWrongCells);
      break;
    case HintSolution::free_cell: {
      const std::vector<CellPosition>& emptyCells = step.InterestingCells;
      const int cell = SmartHintHelper::CoordToIndex(emptyCells.front());
      _board.Place(cell, _board.solution[cell]);
      break;
    }
    default:
      _provider.SetCorrectedEdits(step.CorrectedEdits);
  }
}

}  // namespace game
