#include "features/puzzle_of_the_day/screens/texts.h"

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace puzzle_of_the_day {
namespace {

constexpr std::string_view UnnamedCountryKey = "sd_leaderboard_tab_title_local";

std::string MakeCountryKey(std::string_view code) {
  return "country_" + std::string(code);
}

}  // namespace

std::string SudokuOfTheDayLocalizationHelper::GetValue(const ui::LocalizationController& localization,
                                                       std::string_view countryCode) {
  return localization.GetValueByKey(base::ToLower(MakeCountryKey(countryCode)));
}

std::string SudokuOfTheDayLocalizationHelper::GetCountryKey(const ui::LocalizationController& localization,
                                                            std::string_view countryCode) {
  return GetValue(localization, countryCode).empty() ? std::string(UnnamedCountryKey)
                                                     : MakeCountryKey(countryCode);
}

std::string SudokuOfTheDayLocalizationHelper::GetCountryName(const ui::LocalizationController& localization,
                                                             std::string_view countryCode) {
  const std::string name = GetValue(localization, countryCode);
  return name.empty() ? localization.GetValueByKey(UnnamedCountryKey) : name;
}

std::string SudokuOfTheDayTimeFormatter::FormatTime(int milliseconds) {
  const int seconds = milliseconds / 1000, minutes = seconds / 60, hours = minutes / 60, days = hours / 24;
  if (days > 0) return base::Format("{0}:{1:00}:{2:00}:{3:00}", days, hours % 24, minutes % 60, seconds % 60);
  if (hours > 0) return base::Format("{0:00}:{1:00}:{2:00}", hours, minutes % 60, seconds % 60);
  return base::Format("{0:00}:{1:00},{2:00}", minutes, seconds % 60, milliseconds % 1000 / 10);
}

std::string FormatPlace(const ui::LocalizationController& localization, int place) {
  if (place < 1) return "–";
  return ui::ToDisplayText(localization,
                           localization.NumberFormatter().FormatNumber(std::int64_t{place}, "N0"));
}

std::string FormatLocalizedTime(const ui::LocalizationController& localization, int milliseconds) {
  return ui::ToDisplayText(localization, SudokuOfTheDayTimeFormatter::FormatTime(milliseconds));
}

}  // namespace puzzle_of_the_day
