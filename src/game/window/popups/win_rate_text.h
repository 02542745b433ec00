// Formats a level's win rate for the messages at its start.
#pragma once

#include "base/text.h"
#include "ui/texts/localization_controller.h"

namespace game {

// Returns for example "62,5". There are at most two decimal places.
inline std::string WriteWinRate(float winRate) {
  return base::Replace(base::Format("{0:0.##}", winRate), ".",
                       ui::LocalizationController::Instance()->GetValueByKey("fractional_separator"));
}

}  // namespace game
