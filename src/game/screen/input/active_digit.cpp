#include "game/screen/input/active_digit.h"

namespace game {

namespace {
std::optional<int> FindFirstAvailableDigit(const InputModel& inputModel) {
  for (int number = 1; number <= inputModel.MaxNumber; ++number)
    if (inputModel.IsAvailable(number)) return number;
  return inputModel.NumberFirstInput;
}
}  // namespace

std::optional<int> FindNextActiveDigit(const InputModel& inputModel, int cellDigit, int correctDigit,
                                       BoardUpdateType type) {
  const std::optional<int> activeDigit = inputModel.NumberFirstInput;
  const bool areNotesOn = inputModel.EditsMode;
  const bool isCellEmpty = cellDigit == 0;
  // Any digit can be written as a note, even if all its copies are already on the board.
  if (areNotesOn) return isCellEmpty ? activeDigit : cellDigit;
  if (type == BoardUpdateType::Undo) {
    const bool wouldSolveEmptiedCell = isCellEmpty && activeDigit == correctDigit;
    return wouldSolveEmptiedCell ? FindFirstAvailableDigit(inputModel) : activeDigit;
  }
  if (isCellEmpty) return activeDigit;
  const bool canBeEnteredAgain = inputModel.IsAvailable(cellDigit);
  return canBeEnteredAgain ? std::optional(cellDigit) : std::nullopt;
}

}  // namespace game
