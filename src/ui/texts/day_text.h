// Formats a date without its year, such as "August 26" or "1er août". Call ForDisplay before showing it.
#pragma once

#include "base/date_time.h"

namespace ui {

class LocalizationController;

std::string DayText(const LocalizationController& localization, base::DateTime date);

}  // namespace ui
