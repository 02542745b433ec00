/*
 * Turns numbers or fixed-width text into calendar days, with std::nullopt for days that don't
 * exist, and a day into the timestamp of its local midnight.
 */
#include "features/migration/saves/old_dates.h"

#include "base/number_text.h"
#include "base/time_utils.h"

namespace migration {

using base::DateTime;

std::int64_t GetLocalMidnight(DateTime day) {
  return base::ToUnixTimestamp(day.Date().WithKind(base::DateKind::Local));
}

std::optional<DateTime> TryMakeDate(int year, int month, int day) {
  if (year < 1 || year > 9999 || month < 1 || month > 12) return std::nullopt;
  // Needs the checks above, because a month's length exists only for a valid month. For example,
  // 29 February 2023 fails here, since that month has 28 days.
  if (day < 1 || day > DateTime::DaysInMonth(year, month)) return std::nullopt;
  return DateTime(year, month, day);
}

std::optional<DateTime> ParseOldDate(std::string_view text, char separator) {
  if (text.size() != 10 || text[2] != separator || text[5] != separator) return std::nullopt;
  const auto parseField = [text](std::size_t position, std::size_t digits) {
    // A field that isn't a number becomes 0, which TryMakeDate rejects, because years, months and
    // days all start at 1.
    return base::ParseExactNumber<int>(text.substr(position, digits)).value_or(0);
  };
  return TryMakeDate(parseField(6, 4), parseField(3, 2), parseField(0, 2));
}

std::optional<DateTime> LoadStoredDate(const core::IDataProvider& store, std::string_view key) {
  return base::ParseTicks(store.GetValue<std::string>(key), base::DateKind::Unspecified);
}

}  // namespace migration
