#include "base/time_utils.h"

#include <stdexcept>

#include "base/runtime.h"
#include "base/text.h"

namespace base {

namespace {
constexpr DateTime Epoch(621355968000000000, DateKind::Utc);
constexpr std::int64_t TickBits = (std::int64_t{1} << 62) - 1;

bool IsDigit(char c) {
  return c >= '0' && c <= '9';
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

DateTime TimestampToDateTime(std::int64_t seconds, bool utc) {
  // The number may come from a file or a server, so clamp it to the range of the calendar.
  const std::int64_t last = (DateTime::MaxTicks - Epoch.Ticks()) / TimeSpan::PerSecond;
  const std::int64_t valid = std::clamp(seconds, -Epoch.Ticks() / TimeSpan::PerSecond, last);
  const DateTime date = Epoch + TimeSpan{valid * TimeSpan::PerSecond};
  return utc ? date : date.ToLocalTime();
}

DateTime UnixTimeStampToDateTime(double seconds) {
  return Epoch.AddSeconds(seconds);
}

std::int64_t TodayTimestamp() {
  return ToUnixTimestamp(Runtime::Current().clock->Now().Date());
}

// `midnight` may have been stored in another time zone. If it isn't midnight in the current one, take the UTC
// date 13 hours later. This works because in almost every time zone, a day begins at most 13 hours before and
// at most 10 hours after the same day begins in UTC. Only a few islands are outside this range. Their
// midnights are recognised only while the player is there. Don't round to the nearest local midnight instead:
// after a flight from Los Angeles to Tokyo, this would give the wrong day.
DateTime DayOfTimestamp(std::int64_t midnight) {
  constexpr double MaxHoursAhead = 13;
  const DateTime local = TimestampToDateTime(midnight, false);
  const DateTime day = local.TimeOfDay() == TimeSpan{}
                           ? local
                           : TimestampToDateTime(midnight, true) + TimeSpan::FromHours(MaxHoursAhead);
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

DateTime FromSecondsPrecision(std::int64_t number, DateTime byDefault) {
  const auto part = [number](std::int64_t unit) { return static_cast<int>(number / unit % 100); };
  try {
    return DateTime(static_cast<int>(number / 10000000000), part(100000000), part(1000000), part(10000),
                    part(100), part(1));
  } catch (const std::out_of_range& error) {
    LogError("FromSecondsPrecision",
             Format("[GE] Can't create DateTime from {0}: {1}", number, error.what()));
    return byDefault;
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
  const std::int64_t minutes = Runtime::Current().clock->OffsetAtLocal(date).ticks / TimeSpan::PerSecond / 60;
  return text +
         Format("{0}{1:D2}:{2:D2}", minutes < 0 ? "-" : "+", std::abs(minutes) / 60, std::abs(minutes) % 60);
}

std::optional<DateTime> ParseIsoDate(std::string_view text) {
  static constexpr std::string_view Pattern = "0000-00-00T00:00:00";
  if (text.size() < Pattern.size()) return std::nullopt;
  for (std::size_t i = 0; i < Pattern.size(); ++i)
    if (Pattern[i] == '0' ? !IsDigit(text[i]) : text[i] != Pattern[i]) return std::nullopt;
  const auto number = [text](std::size_t at, std::size_t digits) {
    int value = 0;
    for (std::size_t i = at; i < at + digits; ++i) value = value * 10 + (text[i] - '0');
    return value;
  };
  DateTime date;
  try {
    date = DateTime(number(0, 4), number(5, 2), number(8, 2), number(11, 2), number(14, 2), number(17, 2));
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
  std::size_t at = Pattern.size();
  if (at < text.size() && text[at] == '.')
    for (std::int64_t unit = TimeSpan::PerSecond / 10; ++at < text.size() && IsDigit(text[at]); unit /= 10)
      date = date + TimeSpan{(text[at] - '0') * unit};
  const std::string_view zone = text.substr(at);
  if (zone.empty()) return date;
  if (zone == "Z") return date.WithKind(DateKind::Utc);
  if (zone.size() != 6 || (zone[0] != '+' && zone[0] != '-') || zone[3] != ':') return std::nullopt;
  for (const std::size_t i : {1, 2, 4, 5})
    if (!IsDigit(zone[i])) return std::nullopt;
  const int minutes = number(at + 1, 2) * 60 + number(at + 4, 2);
  return (date - TimeSpan::FromMinutes(zone[0] == '-' ? -minutes : minutes))
      .WithKind(DateKind::Utc)
      .ToLocalTime();
}

std::int64_t ToPackedDate(DateTime date) {
  const DateTime stored = date.Kind() == DateKind::Local ? date.ToUniversalTime() : date;
  return static_cast<std::int64_t>(static_cast<std::uint64_t>(stored.Ticks()) |
                                   static_cast<std::uint64_t>(date.Kind()) << 62);
}

DateTime FromPackedDate(std::int64_t packed) {
  const std::int64_t ticks = packed & TickBits;
  if (ticks > DateTime::MaxTicks) return {};
  switch (static_cast<std::uint64_t>(packed) >> 62) {
    case 0:
      return DateTime(ticks);
    case 1:
      return DateTime(ticks, DateKind::Utc);
    default:
      return DateTime(ticks, DateKind::Utc).ToLocalTime();
  }
}

}  // namespace base
