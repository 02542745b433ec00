// Formats country names, places and times for the puzzle of the day.
#pragma once

#include <string>

#include "base/date_time.h"
#include "ui/texts/localization_controller.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayLocalizationHelper {
  // Returns a country's name, or an empty string if there is no text for it.
  static std::string GetValue(const ui::LocalizationController& localization, std::string_view countryCode);
  // These functions return "My country" (or its localization key) if there is no text for the country.
  static std::string GetCountryKey(const ui::LocalizationController& localization,
                                   std::string_view countryCode);
  static std::string GetCountryName(const ui::LocalizationController& localization,
                                    std::string_view countryCode);
};

// Formats playing times for the leaderboard, such as "06:36,24", "01:00:00" (one hour) and "1:01:03:04" (more
// than a day).
struct SudokuOfTheDayTimeFormatter {
  static std::string FormatTime(int milliseconds);
};

// Both functions return text that is ready for display. FormatPlace() returns a dash if there is no place.
std::string FormatPlace(const ui::LocalizationController& localization, int place);
std::string FormatLocalizedTime(const ui::LocalizationController& localization, int milliseconds);

}  // namespace puzzle_of_the_day
