// How a level's win rate is written in the messages that open it.
#pragma once

#include "base/text.h"
#include "ui/texts/localization_controller.h"

namespace game {

// "62,5": as exact as need be.
inline std::string WriteWinRate(float winRate) {
  return base::Replace(base::Format("{0:0.##}", winRate), ".",
                       ui::LocalizationController::Instance()->GetValueByKey("fractional_separator"));
}

}  // namespace game
