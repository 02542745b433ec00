// Dates as Unix seconds and as compact numbers, the days of a week and of a month, and the rounding of
// play times. Weeks begin on Monday.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"
#include "base/geometry.h"

namespace base {

// Two conversions, and saved data depends on both. This one follows the kind: a date that is not UTC
// counts as local time, by the offset that held at that date.
std::int64_t ToUnixTimestamp(DateTime date);
// This one ignores the kind: it counts the seconds to the date's clock value.
std::int64_t ConvertToTimestamp(std::optional<DateTime> date);  // 0 for none

DateTime TimestampToDateTime(std::int64_t seconds, bool utc);
DateTime UnixTimeStampToDateTime(double seconds);  // UTC

std::int64_t TodayTimestamp();  // of today's local midnight
// To which day a stored local midnight belongs, also when the player was in another zone then.
DateTime DayOfStamp(std::int64_t midnight);
// One for each day of the month, at local midnight.
std::vector<std::int64_t> GetUnixTimestampsForMonth(DateTime day);
// From Monday to Sunday, each at the given time of day.
std::vector<std::int64_t> GetUnixTimestampsForWeek(DateTime day);
DateTime GetThisWeekMondayDate(DateTime date);
// The week in which the year changes is two weeks.
bool AreDatesInSameWeek(DateTime first, DateTime second);
bool AreDatesInSameMonth(DateTime first, DateTime second);

// To a whole multiple of `range`; an exact half goes down.
DateTime RoundToNearest(DateTime date, TimeSpan range);
// Halves to the even neighbour.
inline int RoundToSeconds(float seconds) {
  return RoundToInt(seconds);
}

std::string ToStringSafe(DateTime date, bool includeTime);  // "202601311005", or "20260131"

// 20240305070809 for 2024-03-05 07:08:09.
std::int64_t ToSecondsPrecision(DateTime date);
DateTime FromSecondsPrecision(std::int64_t number, DateTime byDefault = {});

// "2026-01-31T10:05:00.25Z": up to seven digits of a second, then "Z" for UTC, the offset for a local
// date, nothing for others. Read back, a date with an offset is local.
std::string ToIsoText(DateTime date);
std::optional<DateTime> ParseIsoDate(std::string_view text);

// Date and kind in one number: ticks in the low 62 bits, the kind above them. A local date is kept as
// the same instant in UTC, so that it survives a change of zone.
std::int64_t ToPackedDate(DateTime date);
DateTime FromPackedDate(std::int64_t packed);

}  // namespace base
