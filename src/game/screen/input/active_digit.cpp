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
  // Any digit can be written as a note, even if the board doesn't need any more of it.
  if (inputModel.EditsMode) return cellDigit > 0 ? cellDigit : activeDigit;
  if (type == BoardUpdateType::Undo)
    return cellDigit == 0 && activeDigit == answer ? FindFirstAvailableDigit(inputModel) : activeDigit;
  if (cellDigit == 0) return activeDigit;
  return inputModel.IsAvailable(cellDigit) ? std::optional(cellDigit) : std::nullopt;
}

}  // namespace game
