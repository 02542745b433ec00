#include "features/daily/wire/month_key.h"

#include "base/number_text.h"
#include "base/text.h"

namespace daily {

std::string ToDateStringBackend(base::DateTime date) {
  return base::Format("{0}_{1}", date.Month(), date.Year());
}

std::optional<base::DateTime> FromDateStringBackend(std::string_view key) {
  const auto parts = base::Split(key, '_');
  if (parts.size() != 2) return {};
  const int month = base::ParseNumber<int>(parts[0]).value_or(0);
  const int year = base::ParseNumber<int>(parts[1]).value_or(0);
  if (month < 1 || month > 12 || year < 1 || year > 9999) return {};
  return base::DateTime(year, month, 1);
}

base::DateTime FirstDayOfMonth(base::DateTime date) {
  return {date.Year(), date.Month(), 1};
}

int DaysInMonthOf(base::DateTime date) {
  return base::DateTime::DaysInMonth(date.Year(), date.Month());
}

int MonthDifference(base::DateTime first, base::DateTime second) {
  return (first.Year() - second.Year()) * 12 + first.Month() - second.Month();
}

}  // namespace daily
