// In fast mode, the player chooses the active digit, and each tap on a cell enters it. If the cell already
// contains a digit that can't be changed, this digit becomes active instead. A digit is deselected when the
// number pad disables it because all its copies are on the board.
#pragma once

#include "game/flow/play/fast_mode.h"
#include "game/screen/input/input_model.h"

namespace game {

// Returns the new active digit after a change. `cellDigit` is the digit in the selected cell, or 0 if it is
// empty. `correctDigit` is the cell's digit in the solution.
std::optional<int> FindNextActiveDigit(const InputModel& inputModel, int cellDigit, int correctDigit,
                                       BoardUpdateType type);

}  // namespace game
