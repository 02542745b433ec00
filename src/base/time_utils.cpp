#include "base/time_utils.h"

#include <stdexcept>

#include "base/number_text.h"
#include "base/runtime.h"
#include "base/text.h"

namespace base {

namespace {
constexpr DateTime Epoch(621355968000000000, DateKind::Utc);
constexpr int TickBitCount = 62;  // in a packed date; the remaining two bits contain the date's kind
constexpr std::int64_t TickBits = (std::int64_t{1} << TickBitCount) - 1;

bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

int ParseDigits(std::string_view text, std::size_t start, std::size_t count) {
  int number = 0;
  for (const char digit : text.substr(start, count)) number = number * 10 + (digit - '0');
  return number;
}
// In the pattern, "0" stands for any digit.
bool StartsWithPattern(std::string_view text, std::string_view pattern) {
  if (text.size() < pattern.size()) return false;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const bool matches = pattern[i] == '0' ? IsDigit(text[i]) : text[i] == pattern[i];
    if (!matches) return false;
  }
  return true;
}
// If `text` begins with decimals such as ".25", removes them and returns this fraction of a second.
TimeSpan TakeFractionOfSecond(std::string_view& text) {
  if (!text.starts_with('.')) return {};
  text.remove_prefix(1);
  TimeSpan fraction;
  std::int64_t ticksPerUnit = TimeSpan::PerSecond / 10;
  while (!text.empty() && IsDigit(text[0])) {
    fraction.ticks += (text[0] - '0') * ticksPerUnit;
    ticksPerUnit /= 10;
    text.remove_prefix(1);
  }
  return fraction;
}
int DaysSinceMonday(DateTime date) {
  return (static_cast<int>(date.DayOfWeek()) + 6) % 7;
}

int WeekOfYear(DateTime date) {
  return (date.DayOfYear() - 1 + DaysSinceMonday(DateTime(date.Year(), 1, 1))) / 7;
}

DateTime AddWholeDays(DateTime date, int days) {
  return date + TimeSpan{days * 86400 * TimeSpan::PerSecond};
}
}  // namespace

std::int64_t ToUnixTimestamp(DateTime date) {
  return ConvertToTimestamp(date.ToUniversalTime());
}

std::int64_t ConvertToTimestamp(std::optional<DateTime> date) {
  return date ? (*date - Epoch).ticks / TimeSpan::PerSecond : 0;
}

DateTime TimestampToDateTime(std::int64_t seconds, DateKind kind) {
  // The number may come from a file or a server, so clamp it to the range of the calendar.
  const std::int64_t firstSecond = -Epoch.Ticks() / TimeSpan::PerSecond;
  const std::int64_t lastSecond = (DateTime::MaxTicks - Epoch.Ticks()) / TimeSpan::PerSecond;
  const DateTime date = Epoch + TimeSpan{std::clamp(seconds, firstSecond, lastSecond) * TimeSpan::PerSecond};
  return kind == DateKind::Utc ? date : date.ToLocalTime();
}

DateTime UnixTimeStampToDateTime(double seconds) {
  return Epoch.AddSeconds(seconds);
}

std::int64_t TodayTimestamp() {
  return ToUnixTimestamp(Runtime::Current().clock->Now().Date());
}

// `midnight` may have been stored in another time zone. If it isn't midnight in the current one, add 13 hours
// and take the UTC date. This gives the right day for all time zones from UTC−10 to UTC+13, which are all
// except those of a few islands. Don't round to the nearest local midnight instead: after a flight from Los
// Angeles to Tokyo, this would give the wrong day.
DateTime DayOfTimestamp(std::int64_t midnight) {
  constexpr double MaxHoursAhead = 13;
  const DateTime local = TimestampToDateTime(midnight, DateKind::Local);
  const DateTime day = local.TimeOfDay() == TimeSpan{} ? local
                                                       : TimestampToDateTime(midnight, DateKind::Utc) +
                                                             TimeSpan::FromHours(MaxHoursAhead);
  return day.Date().WithKind(DateKind::Unspecified);
}

std::vector<std::int64_t> GetUnixTimestampsForMonth(DateTime day) {
  std::vector<std::int64_t> timestamps;
  for (int i = 1; i <= DateTime::DaysInMonth(day.Year(), day.Month()); ++i)
    timestamps.push_back(ToUnixTimestamp(DateTime(day.Year(), day.Month(), i)));
  return timestamps;
}

std::vector<std::int64_t> GetUnixTimestampsForWeek(DateTime day) {
  std::vector<std::int64_t> timestamps;
  for (int i = 0; i < 7; ++i)
    timestamps.push_back(ToUnixTimestamp(AddWholeDays(day, i - DaysSinceMonday(day))));
  return timestamps;
}

DateTime GetThisWeekMondayDate(DateTime date) {
  return AddWholeDays(date.Date(), -DaysSinceMonday(date));
}

bool AreDatesInSameWeek(DateTime first, DateTime second) {
  return first.Year() == second.Year() && WeekOfYear(first) == WeekOfYear(second);
}

bool AreDatesInSameMonth(DateTime first, DateTime second) {
  return first.Year() == second.Year() && first.Month() == second.Month();
}

DateTime RoundToNearest(DateTime date, TimeSpan range) {
  const std::int64_t remainder = date.Ticks() % range.ticks;
  return date - TimeSpan{remainder} + TimeSpan{remainder > range.ticks / 2 ? range.ticks : 0};
}

std::string ToStringSafe(DateTime date, bool includeTime) {
  return date.ToString(includeTime ? "yyyyMMddHHmm" : "yyyyMMdd");
}

std::int64_t ToSecondsPrecision(DateTime date) {
  const std::int64_t day = date.Year() * 10000LL + date.Month() * 100 + date.Day();
  return day * 1000000 + date.Hour() * 10000 + date.Minute() * 100 + date.Second();
}

DateTime FromSecondsPrecision(std::int64_t yyyyMMddHHmmss, DateTime fallback) {
  const auto getTwoDigits = [yyyyMMddHHmmss](std::int64_t unit) {
    return static_cast<int>(yyyyMMddHHmmss / unit % 100);
  };
  const int year = static_cast<int>(yyyyMMddHHmmss / 10'000'000'000);
  const int month = getTwoDigits(100'000'000);
  const int day = getTwoDigits(1'000'000);
  const int hour = getTwoDigits(10'000);
  const int minute = getTwoDigits(100);
  const int second = getTwoDigits(1);
  try {
    return DateTime(year, month, day, hour, minute, second);
  } catch (const std::out_of_range& error) {
    LogError("FromSecondsPrecision",
             Format("[GE] Can't create DateTime from {0}: {1}", yyyyMMddHHmmss, error.what()));
    return fallback;
  }
}

std::string ToIsoText(DateTime date) {
  std::string text = date.ToString("yyyy-MM-ddTHH:mm:ss");
  if (const std::int64_t fraction = date.Ticks() % TimeSpan::PerSecond; fraction > 0) {
    text += Format(".{0:D7}", fraction);
    text.resize(text.find_last_not_of('0') + 1);
  }
  if (date.Kind() == DateKind::Utc) return text + "Z";
  if (date.Kind() == DateKind::Unspecified) return text;
  const TimeSpan utcOffset = Runtime::Current().clock->OffsetAtLocal(date);
  const std::int64_t minutes = utcOffset.ticks / TimeSpan::PerSecond / 60;
  const char* sign = minutes < 0 ? "-" : "+";
  return text + Format("{0}{1:D2}:{2:D2}", sign, std::abs(minutes) / 60, std::abs(minutes) % 60);
}

std::optional<DateTime> ParseIsoDate(std::string_view text) {
  static constexpr std::string_view Pattern = "0000-00-00T00:00:00";
  if (!StartsWithPattern(text, Pattern)) return std::nullopt;
  DateTime date;
  try {
    date = DateTime(ParseDigits(text, 0, 4), ParseDigits(text, 5, 2), ParseDigits(text, 8, 2),
                    ParseDigits(text, 11, 2), ParseDigits(text, 14, 2), ParseDigits(text, 17, 2));
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
  text.remove_prefix(Pattern.size());
  date = date + TakeFractionOfSecond(text);
  const std::string_view timeZone = text;
  if (timeZone.empty()) return date;
  if (timeZone == "Z") return date.WithKind(DateKind::Utc);
  // Only local dates are written with an offset.
  const std::optional<TimeSpan> offsetOfLocalDate = ParseUtcOffset(timeZone);
  if (!offsetOfLocalDate) return std::nullopt;
  return (date - *offsetOfLocalDate).WithKind(DateKind::Utc).ToLocalTime();
}

std::optional<TimeSpan> ParseUtcOffset(std::string_view text) {
  const bool hasSign = text.starts_with('+') || text.starts_with('-');
  if (text.size() != 6 || !hasSign || !StartsWithPattern(text.substr(1), "00:00")) return std::nullopt;
  const int hours = ParseDigits(text, 1, 2), minutes = ParseDigits(text, 4, 2);
  if (minutes >= 60) return std::nullopt;
  const int totalMinutes = hours * 60 + minutes;
  return TimeSpan::FromMinutes(text[0] == '-' ? -totalMinutes : totalMinutes);
}

std::optional<DateTime> ParseTicks(std::string_view text, DateKind kind) {
  const auto ticks = ParseNumber<std::int64_t>(text);
  if (!ticks || *ticks < 0 || *ticks > DateTime::MaxTicks) return std::nullopt;
  return DateTime(*ticks, kind);
}

std::int64_t ToPackedDate(DateTime date) {
  const DateTime stored = date.Kind() == DateKind::Local ? date.ToUniversalTime() : date;
  return static_cast<std::int64_t>(static_cast<std::uint64_t>(stored.Ticks()) |
                                   static_cast<std::uint64_t>(date.Kind()) << TickBitCount);
}

DateTime FromPackedDate(std::int64_t packed) {
  const std::int64_t ticks = packed & TickBits;
  if (ticks > DateTime::MaxTicks) return {};
  const auto kind = static_cast<DateKind>(static_cast<std::uint64_t>(packed) >> TickBitCount);
  if (kind == DateKind::Unspecified) return DateTime(ticks);
  const DateTime utc(ticks, DateKind::Utc);
  return kind == DateKind::Utc ? utc : utc.ToLocalTime();
}

}  // namespace base
