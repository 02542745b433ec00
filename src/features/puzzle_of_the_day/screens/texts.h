// The names, dates and figures that several screens of the puzzle of the day show.
#pragma once

#include <string>

#include "base/date_time.h"
#include "ui/texts/localization_controller.h"

namespace puzzle_of_the_day {

struct SudokuOfTheDayLocalizationHelper {
  // Empty for a country without a text.
  static std::string GetValue(const ui::LocalizationController& localization, std::string_view countryCode);
  // These two stand for "My country" then.
  static std::string GetCountryKey(const ui::LocalizationController& localization,
                                   std::string_view countryCode);
  static std::string GetCountryName(const ui::LocalizationController& localization,
                                    std::string_view countryCode);
};

// Ready to be shown.
std::string PlaceText(const ui::LocalizationController& localization, int place);  // a dash for none
std::string TimeText(const ui::LocalizationController& localization, int milliseconds);

}  // namespace puzzle_of_the_day
