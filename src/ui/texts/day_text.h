// "August 26", "1er août": a day without its year, not yet shaped for display.
#pragma once

#include "base/date_time.h"

namespace ui {

class LocalizationController;

std::string DayText(const LocalizationController& localization, base::DateTime date);

}  // namespace ui
