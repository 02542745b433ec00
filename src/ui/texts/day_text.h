// Formats a date without its year, such as "August 26" or "1er août". Call ToDisplayText before showing it.
#pragma once

#include "base/date_time.h"

namespace ui {

class LocalizationController;

std::string FormatDay(const LocalizationController& localization, base::DateTime date);

// Returns only the day, such as "26" or "1er".
std::string FormatDayOfMonth(const LocalizationController& localization, base::DateTime date);

}  // namespace ui
