#include "game/screen/input/active_digit.h"

namespace game {

namespace {
std::optional<int> FindFirstAvailableDigit(const InputModel& inputModel) {
  for (int number = 1; number <= inputModel.MaxNumber; ++number)
    if (inputModel.IsAvailable(number)) return number;
  return inputModel.NumberFirstInput;
}
}  // namespace

std::optional<int> FindNextActiveDigit(const InputModel& inputModel, int cellDigit, int answer,
                                       BoardUpdateType type) {
  const std::optional<int> activeDigit = inputModel.NumberFirstInput;
  const bool isCellEmpty = cellDigit == 0;
  // Any digit can be written as a note, even if all its copies are already on the board.
  if (inputModel.EditsMode) return isCellEmpty ? activeDigit : cellDigit;
  if (type == BoardUpdateType::Undo) {
    const bool wasActiveDigitRemoved = isCellEmpty && activeDigit == answer;
    return wasActiveDigitRemoved ? FindFirstAvailableDigit(inputModel) : activeDigit;
  }
  if (isCellEmpty) return activeDigit;
  if (inputModel.IsAvailable(cellDigit)) return cellDigit;
  return std::nullopt;
}

}  // namespace game
