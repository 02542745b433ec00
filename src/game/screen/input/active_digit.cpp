#include "game/screen/input/active_digit.h"

namespace game {

namespace {
std::optional<int> FirstAvailable(const InputModel& pad) {
  for (int number = 1; number <= pad.MaxNumber; ++number)
    if (pad.IsAvailable(number)) return number;
  return pad.NumberFirstInput;
}
}  // namespace

std::optional<int> NextActiveDigit(const InputModel& pad, int value, int answer, BoardUpdateType type) {
  const std::optional<int> active = pad.NumberFirstInput;
  // Any digit can be written as a note, even if it is complete on the board.
  if (pad.EditsMode) return value > 0 ? value : active;
  if (type == BoardUpdateType::Undo) return value == 0 && active == answer ? FirstAvailable(pad) : active;
  if (value == 0) return active;
  return pad.IsAvailable(value) ? std::optional(value) : std::nullopt;
}

}  // namespace game
