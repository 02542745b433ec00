#include "features/daily/rules/calendar_data.h"

#include <algorithm>

#include "base/text.h"
#include "base/time_utils.h"
#include "features/daily/wire/progress_data.h"

namespace daily {

int DailyChallengeCalendarMonthData::FindDayToSelect(base::DateTime today) const {
  const bool wasJustSolved = base::AreDatesInSameMonth(CompletedLevelDate, Month);
  const bool isAllSolved = IsCompletedMonth || IsCompletedAllAvailableDays;
  for (int index = static_cast<int>(Days.size()) - 1; index >= 0; --index) {
    const auto& day = Days[static_cast<std::size_t>(index)];
    if (!day.IsDay() || day.Date > today) continue;
    if (wasJustSolved ? day.Date == CompletedLevelDate.Date() : IsComplete(day.Progress) == isAllSolved)
      return index;
  }
  return -1;
}

base::DayOfWeek FirstDayOfWeek(std::string_view language, std::string_view country) {
  struct Custom {
    base::DayOfWeek day;
    std::string_view countries;
    std::string_view languages;
  };
  static constexpr Custom NotMonday[]{
      {base::DayOfWeek::Sunday,
       "BD BR BS BZ CA CO DO ET GT HK HN ID IL IN JM JP KE KH KR LA MM MO MT MX NI NP PA PE PH PK PR PT PY "
       "SA SG SV TH TT TW US VE YE ZA ZW",
       "en he hi id ja ko pt th"},
      {base::DayOfWeek::Saturday, "AF BH DJ DZ EG IQ IR JO KW LY OM QA SD SY", "ar fa"}};

  if (language.empty() && country.empty()) return base::DayOfWeek::Sunday;
  for (const Custom& custom : NotMonday) {
    const auto codes = base::Split(country.empty() ? custom.languages : custom.countries, ' ');
    if (std::ranges::count(codes, country.empty() ? language : country) > 0) return custom.day;
  }
  return base::DayOfWeek::Monday;
}

}  // namespace daily
