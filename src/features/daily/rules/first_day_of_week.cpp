#include "features/daily/rules/first_day_of_week.h"

#include <algorithm>

#include "base/text.h"

namespace daily {

base::DayOfWeek FirstDayOfWeek(std::string_view language, std::string_view country) {
  struct WeekStart {
    base::DayOfWeek day;
    std::string_view countries;
    std::string_view languages;
  };
  static constexpr WeekStart WeekStartsExceptMonday[]{
      {base::DayOfWeek::Sunday,
       "BD BR BS BZ CA CO DO ET GT HK HN ID IL IN JM JP KE KH KR LA MM MO MT MX NI NP PA PE PH PK PR PT PY "
       "SA SG SV TH TT TW US VE YE ZA ZW",
       "en he hi id ja ko pt th"},
      {base::DayOfWeek::Saturday, "AF BH DJ DZ EG IQ IR JO KW LY OM QA SD SY", "ar fa"}};

  if (language.empty() && country.empty()) return base::DayOfWeek::Sunday;
  const bool isCountryKnown = !country.empty();
  const std::string_view code = isCountryKnown ? country : language;
  for (const WeekStart& weekStart : WeekStartsExceptMonday) {
    const auto codes = base::Split(isCountryKnown ? weekStart.countries : weekStart.languages, ' ');
    if (std::ranges::count(codes, code) > 0) return weekStart.day;
  }
  return base::DayOfWeek::Monday;
}

}  // namespace daily
