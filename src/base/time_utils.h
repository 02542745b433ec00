// Converts dates to numbers and text, and finds the days of a week or month. Weeks begin on Monday.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/date_time.h"
#include "base/geometry.h"

namespace base {

// Converts a date to Unix time. Unless its kind is UTC, it is treated as local time. Don't change this
// function or the next one, because saved data depends on them.
std::int64_t ToUnixTimestamp(DateTime date);
// Converts a date to Unix time as if it were in UTC, whatever its kind. Returns 0 for std::nullopt.
std::int64_t ConvertToTimestamp(std::optional<DateTime> date);

// Converts Unix time to a date. `kind` must be Utc or Local.
DateTime TimestampToDateTime(std::int64_t seconds, DateKind kind);
DateTime UnixTimeStampToDateTime(double seconds);  // returns UTC

std::int64_t TodayTimestamp();  // the most recent local midnight
// Converts a stored local midnight back to its day, even if the player has moved to another time zone since
// then.
DateTime DayOfTimestamp(std::int64_t midnight);
// Returns the local midnight of each day in the month of `day`.
std::vector<std::int64_t> GetUnixTimestampsForMonth(DateTime day);
// Returns one timestamp for each day from Monday to Sunday of the week that contains `day`. Each has the same
// time of day as `day`.
std::vector<std::int64_t> GetUnixTimestampsForWeek(DateTime day);
DateTime GetThisWeekMondayDate(DateTime date);
// A new week also begins on 1 January, so dates in different years are never in the same week.
bool AreDatesInSameWeek(DateTime first, DateTime second);
bool AreDatesInSameMonth(DateTime first, DateTime second);

// Rounds to the nearest multiple of `range`. An exact half is rounded down.
DateTime RoundToNearest(DateTime date, TimeSpan range);
// Rounds to the nearest second. Halves are rounded to the nearest even number.
inline int RoundToSeconds(float seconds) {
  return RoundToInt(seconds);
}

std::string ToStringSafe(DateTime date, bool includeTime);  // "202601311005", or "20260131" without the time

// Converts a date to a decimal number: 2024-03-05 07:08:09 becomes 20240305070809.
std::int64_t ToSecondsPrecision(DateTime date);
DateTime FromSecondsPrecision(std::int64_t yyyyMMddHHmmss, DateTime fallback = {});

// Converts a date to text such as "2026-01-31T10:05:00.25Z", with up to seven decimals. UTC dates end in "Z",
// local dates end in their offset from UTC, and unspecified dates have no ending. If the text contains an
// offset, ParseIsoDate() returns a local date.
std::string ToIsoText(DateTime date);
std::optional<DateTime> ParseIsoDate(std::string_view text);
std::optional<TimeSpan> ParseUtcOffset(std::string_view text);  // such as "-03:30"

// Parses a date that is stored as a number of ticks. Returns std::nullopt if the text is invalid.
std::optional<DateTime> ParseTicks(std::string_view text, DateKind kind);

// Stores a date and its kind in one number: the ticks in the lower 62 bits and the kind in the upper two.
// Local dates are stored as UTC, so that they still refer to the same moment if the player changes the time
// zone.
std::int64_t ToPackedDate(DateTime date);
DateTime FromPackedDate(std::int64_t packed);

}  // namespace base
