// In fast mode, one digit is active, and each tap on a cell enters it. If the cell's digit can't be changed,
// because it is part of the puzzle or known to be correct, that digit becomes active instead. A digit stops
// being active when it is complete and the number pad therefore disables it.
#pragma once

#include "game/flow/play/fast_mode.h"
#include "game/screen/input/input_model.h"

namespace game {

// Returns the active digit after a change on the board or of the selection. `value` is the digit in the
// selected cell, or 0. `answer` is its correct digit.
std::optional<int> NextActiveDigit(const InputModel& pad, int value, int answer, BoardUpdateType type);

}  // namespace game
