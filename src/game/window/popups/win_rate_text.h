// Formats the win rate of a level (the percentage of players who solve it).
#pragma once

#include "base/text.h"
#include "ui/texts/localization_controller.h"

namespace game {

// Returns the number with up to two decimal places, in the format of the player's language, for example
// "62,5".
inline std::string FormatWinRate(float winRate) {
  return base::Replace(base::Format("{0:0.##}", winRate), ".",
                       ui::LocalizationController::Instance()->GetValueByKey("fractional_separator"));
}

}  // namespace game
