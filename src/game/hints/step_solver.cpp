/*
 * Searches the solver's own board for the next hint, then makes the change that the hint's
 * technique calls for, with no player involved.
 */
#include "game/hints/step_solver.h"

#include "game/hints/smart_hint_helper.h"

namespace game {

const SmartHintSolution* StepSolver::FindNextStep(std::span<const HintSolution> techniques) {
  return _provider.Prepare(_board).FindSolution(techniques);
}

void StepSolver::ApplyStep(const SmartHintSolution& step) {
  switch (EffectOf(step.Type)) {
    case HintEffect::PlaceDigit:
      return _board.Place(SmartHintHelper::CoordToIndex(step.Cell), step.Num);
    case HintEffect::CorrectNotes:
      return _provider.SetCorrectedEdits(step.CorrectedEdits);
    case HintEffect::RemoveMistakes:
      return _provider.ApplyIncorrectNumbers(step.NotesForWrongCells);
    case HintEffect::SolveTappedCell: {
      // No player taps a cell here, so the first empty cell gets its digit from the solution.
      // `front()` needs a non-empty list, so the board must not be full.
      const std::vector<CellPosition>& emptyCells = step.InterestingCells;
      const int cell = SmartHintHelper::CoordToIndex(emptyCells.front());
      return _board.Place(cell, _board.solution[cell]);
    }
  }
}

}  // namespace game
