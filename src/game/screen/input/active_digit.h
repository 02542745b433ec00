// In fast mode one digit is active, and each tap on a cell places it. It follows the player: the digit of a
// cell that they touch becomes the active one, and one that is used up stays so no longer.
#pragma once

#include "game/flow/play/fast_mode.h"
#include "game/screen/input/input_model.h"

namespace game {

// The active digit after something happened on the board. `value` and `answer`: what the selected cell holds
// and should hold.
std::optional<int> NextActiveDigit(const InputModel& pad, int value, int answer, BoardUpdateType type);

}  // namespace game
