/*
 * Builds a date text by inserting the day into the localized string of its month. The key contains
 * the month with two digits, such as "month_08_day" for August.
 */
#include "ui/texts/day_text.h"

#include "base/text.h"
#include "ui/texts/localization_controller.h"

namespace ui {

std::string FormatDay(const LocalizationController& localization, base::DateTime date) {
  return base::Format(localization.GetValueByKey(base::Format("month_{0:00}_day", date.Month())),
                      FormatDayOfMonth(localization, date));
}

std::string FormatDayOfMonth(const LocalizationController& localization, base::DateTime date) {
  // The first day has its own string because some languages write it differently, such as "1er".
  return date.Day() == 1 ? localization.GetValueByKey("month_first_day") : std::to_string(date.Day());
}

}  // namespace ui
