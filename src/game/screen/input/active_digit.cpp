/*
 * Works out the next active digit from the pad's state and the selected cell; the caller has to
 * store the result.
 */
#include "game/screen/input/active_digit.h"

namespace game {

namespace {
std::optional<int> FindFirstAvailableDigit(const InputModel& inputModel) {
  for (int number = 1; number <= inputModel.MaxNumber; ++number)
    if (inputModel.IsAvailable(number)) return number;
  // With every digit used up, the active one stays.
  return inputModel.NumberFirstInput;
}
}  // namespace

std::optional<int> FindNextActiveDigit(const InputModel& inputModel, int cellDigit, int correctDigit,
                                       BoardUpdateType type) {
  const std::optional<int> activeDigit = inputModel.NumberFirstInput;
  const bool areNotesOn = inputModel.EditsMode;
  const bool isCellEmpty = cellDigit == 0;
  const bool isUndo = type == BoardUpdateType::Undo;
  // Any digit can be written as a note, even if all its copies are already on the board.
  if (areNotesOn) return isCellEmpty ? activeDigit : cellDigit;
  if (isUndo) {
    // If 5 is active and undo removes a correct 5, the next tap would just put it back. The lowest
    // available digit is chosen instead.
    const bool wouldNextTapSolveCell = isCellEmpty && activeDigit == correctDigit;
    return wouldNextTapSolveCell ? FindFirstAvailableDigit(inputModel) : activeDigit;
  }
  if (isCellEmpty) return activeDigit;
  // The last copy of a digit has just been placed if this is false, so nothing stays active.
  const bool canBeEnteredAgain = inputModel.IsAvailable(cellDigit);
  return canBeEnteredAgain ? std::optional(cellDigit) : std::nullopt;
}

}  // namespace game
