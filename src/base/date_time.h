// A date with a time of day, counted in ticks of 100 ns since 0001-01-01. It also knows whether it is local
// time or UTC. Saved files and server messages contain tick counts, so calculations with them must be exact.
#pragma once

#include <compare>
#include <cstdint>
#include <string>

namespace base {

struct TimeSpan {
  std::int64_t ticks = 0;

  static constexpr std::int64_t PerSecond = 10'000'000;
  static constexpr TimeSpan FromSeconds(double seconds) {
    return {static_cast<std::int64_t>(seconds * static_cast<double>(PerSecond))};
  }
  static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
  double TotalSeconds() const { return static_cast<double>(ticks) / static_cast<double>(PerSecond); }
  double TotalDays() const { return TotalSeconds() / 86400; }

  friend TimeSpan operator+(TimeSpan a, TimeSpan b) { return {a.ticks + b.ticks}; }
  friend TimeSpan operator-(TimeSpan a, TimeSpan b) { return {a.ticks - b.ticks}; }
  friend auto operator<=>(TimeSpan, TimeSpan) = default;
};

enum class DateKind : std::uint8_t { Unspecified = 0, Utc = 1, Local = 2 };
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

class DateTime {
 public:
  static constexpr std::int64_t MaxTicks = 3155378975999999999;

  constexpr DateTime() = default;
  constexpr explicit DateTime(std::int64_t ticks, DateKind kind = DateKind::Unspecified)
      : _ticks(ticks), _kind(kind) {}
  // Throws std::out_of_range if the date doesn't exist.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateKind kind = DateKind::Unspecified);

  std::int64_t Ticks() const { return _ticks; }
  DateKind Kind() const { return _kind; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  int Millisecond() const;
  int DayOfYear() const;
  base::DayOfWeek DayOfWeek() const;
  DateTime Date() const { return DateTime(_ticks - _ticks % (86400 * TimeSpan::PerSecond), _kind); }
  TimeSpan TimeOfDay() const { return {_ticks % (86400 * TimeSpan::PerSecond)}; }

  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddMonths(int months) const;  // 31 January plus one month is the last day of February
  DateTime WithKind(DateKind kind) const { return DateTime(_ticks, kind); }

  // Both conversions use the time zone of the current clock. If the kind is unspecified, ToUniversalTime()
  // treats the date as local time, and ToLocalTime() treats it as UTC.
  DateTime ToUniversalTime() const;
  DateTime ToLocalTime() const;

  // Formats the date with a pattern such as "yyyyMMddHHmm", "HH:mm" or "yyyy-MM-dd". All other characters are
  // copied unchanged.
  std::string ToString(std::string_view format) const;

  friend DateTime operator+(DateTime d, TimeSpan t) { return DateTime(d._ticks + t.ticks, d._kind); }
  friend DateTime operator-(DateTime d, TimeSpan t) { return DateTime(d._ticks - t.ticks, d._kind); }
  friend TimeSpan operator-(DateTime a, DateTime b) { return {a._ticks - b._ticks}; }
  // Comparisons ignore the kind.
  friend bool operator==(DateTime a, DateTime b) { return a._ticks == b._ticks; }
  friend auto operator<=>(DateTime a, DateTime b) { return a._ticks <=> b._ticks; }

  static int DaysInMonth(int year, int month);

 private:
  std::int64_t _ticks = 0;
  DateKind _kind = DateKind::Unspecified;
};

}  // namespace base
