// Converts dates to numbers and text, and finds the days of a week or a month. Weeks begin on Monday.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"
#include "base/geometry.h"

namespace base {

// There are two conversions to Unix time, and saved data depends on both of them. This one respects the kind
// of the date: unless the kind is UTC, the date is local time. It uses the offset from UTC that applies on
// that date.
std::int64_t ToUnixTimestamp(DateTime date);
// Ignores the kind of the date and treats it as UTC.
std::int64_t ConvertToTimestamp(std::optional<DateTime> date);  // 0 for std::nullopt

DateTime TimestampToDateTime(std::int64_t seconds, bool utc);
DateTime UnixTimeStampToDateTime(double seconds);  // returns UTC

std::int64_t TodayTimestamp();  // the last local midnight
// Returns the day that began at a stored local midnight, even if the player was in another time zone when it
// was stored.
DateTime DayOfStamp(std::int64_t midnight);
// Returns the local midnights of all days of the month.
std::vector<std::int64_t> GetUnixTimestampsForMonth(DateTime day);
// Returns seven timestamps, from Monday to Sunday, each at the time of day of `day`.
std::vector<std::int64_t> GetUnixTimestampsForWeek(DateTime day);
DateTime GetThisWeekMondayDate(DateTime date);
// A week in which the year changes counts as two weeks.
bool AreDatesInSameWeek(DateTime first, DateTime second);
bool AreDatesInSameMonth(DateTime first, DateTime second);

// Rounds to a multiple of `range`. An exact half is rounded down.
DateTime RoundToNearest(DateTime date, TimeSpan range);
// Rounds halves to the even number.
inline int RoundToSeconds(float seconds) {
  return RoundToInt(seconds);
}

std::string ToStringSafe(DateTime date, bool includeTime);  // "202601311005", or "20260131" without the time

// Writes the date as a decimal number: 2024-03-05 07:08:09 becomes 20240305070809.
std::int64_t ToSecondsPrecision(DateTime date);
DateTime FromSecondsPrecision(std::int64_t number, DateTime byDefault = {});

// Writes a date such as "2026-01-31T10:05:00.25Z", with up to seven decimals. A UTC date ends in "Z", a local
// date in its offset from UTC, and an unspecified date in neither. ParseIsoDate() returns a local date if the
// text contains an offset.
std::string ToIsoText(DateTime date);
std::optional<DateTime> ParseIsoDate(std::string_view text);

// Stores a date and its kind in one number: the ticks in the lower 62 bits, and the kind in the upper two. A
// local date is stored as UTC, so it still means the same moment if the player changes the time zone.
std::int64_t ToPackedDate(DateTime date);
DateTime FromPackedDate(std::int64_t packed);

}  // namespace base
