#include "features/puzzle_of_the_day/rules/model.h"

#include "base/text.h"
#include "core/device/application_utils.h"
#include "features/puzzle_of_the_day/clock/day_timestamp.h"

namespace puzzle_of_the_day {

SudokuOfTheDayModel::SudokuOfTheDayModel(const Services& services, const core::IConfigController& config,
                                         bool isInTestGroup, std::string_view defaultCountry)
    : DefaultCountryCode(base::ToLower(defaultCountry)),
      CountryCode(base::ToLower(config.GetConfigValue("info", InfoConfig{}).country.code)),
      _services(services),
      _isEnabled(config.GetConfigValue("sudokuoftheday_enable", 0) == 1 || isInTestGroup),
      _winsToShow(config.GetConfigValue("sudokuoftheday_wins_count", 5)) {
  if (CountryCode.empty()) CountryCode = DefaultCountryCode;
}

bool SudokuOfTheDayModel::IsAvailable() const {
  return _isEnabled && _services.Profile.TotalFinishedLevels() >= _winsToShow;
}

bool SudokuOfTheDayModel::IsInternetAvailable() const {
  return core::ApplicationUtils::IsInternetConnection() && _services.Time.TimeIsSet() &&
         _services.Connection.HasInternet();
}

std::int64_t SudokuOfTheDayModel::TodayTimestamp() const {
  return DayTimestamp(UtcNow());
}

bool SudokuOfTheDayModel::PassedToday() const {
  return LastTimePassedTimestamp() == static_cast<std::uint64_t>(TodayTimestamp());
}

std::optional<base::DateTime> SudokuOfTheDayModel::TryGetUtcNow() const {
  return _services.Time.TimeIsSet() ? std::optional(UtcNow()) : std::nullopt;
}

}  // namespace puzzle_of_the_day
