/*
 * Converts by shifting tick counts between DateTime's origin and 1601. Both readers share
 * ParseFileTime() and fall back to the caller's default when it returns nothing.
 */
#include "base/file_time.h"

#include <optional>

#include "base/number_text.h"
#include "base/runtime.h"
#include "base/text.h"

namespace base {

namespace {
constexpr std::int64_t TicksUntil1601 = 504911232000000000;

std::optional<DateTime> ParseFileTime(std::string_view text) {
  if (text.empty()) return std::nullopt;
  const std::int64_t ticks = ParseExactNumber<std::int64_t>(text).value_or(0);
  // Adding the offset first could overflow for huge numbers, so it is subtracted from the maximum
  // instead.
  if (ticks >= 0 && ticks <= DateTime::MaxTicks - TicksUntil1601)
    return DateTime(TicksUntil1601 + ticks, DateKind::Utc);
  LogError("FileTime", Format("DateTime parsing error! Value: {0} Error: {1}", text, "no such date"));
  return std::nullopt;
}
}  // namespace

std::string ToFileTimeUtcString(DateTime date) {
  const DateTime utc = date.Kind() == DateKind::Local ? date.ToUniversalTime() : date;
  // A date before 1601 gives a negative number, which ParseFileTime() rejects.
  return std::to_string(utc.Ticks() - TicksUntil1601);
}

std::string ToFileTimeString(DateTime date) {
  return ToFileTimeUtcString(date.ToUniversalTime());
}

DateTime GetDateTimeFromFileUtc(std::string_view text, DateTime byDefault) {
  return ParseFileTime(text).value_or(byDefault);
}

DateTime FromFileTimeString(std::string_view text, DateTime byDefault) {
  const auto utc = ParseFileTime(text);
  // The default is returned unchanged, without conversion to local time.
  return utc ? utc->ToLocalTime() : byDefault;
}

}  // namespace base
