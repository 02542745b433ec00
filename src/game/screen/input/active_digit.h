// In fast mode, one digit is active, and each tap on an empty cell enters it. If the player taps a cell that
// contains a digit, this digit becomes active. When a digit is complete, it stops being active.
#pragma once

#include "game/flow/play/fast_mode.h"
#include "game/screen/input/input_model.h"

namespace game {

// Returns the active digit after a change on the board or of the selection. `value` is the digit in the
// selected cell, or 0. `answer` is its correct digit.
std::optional<int> NextActiveDigit(const InputModel& pad, int value, int answer, BoardUpdateType type);

}  // namespace game
