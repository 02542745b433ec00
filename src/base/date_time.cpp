/*
 * Converts between tick counts and calendar fields. Dates are turned into whole days since
 * 0001-01-01 with the calendar of std::chrono, while the time of day is plain integer arithmetic
 * on the ticks. The fields aren't stored: each getter derives its value from the tick count again.
 * Conversions between local time and UTC need the clock of the current Runtime, which must
 * therefore be available before they are called.
 */
#include "base/date_time.h"

#include <array>
#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "base/runtime.h"

namespace base {

namespace {
constexpr std::int64_t TicksPerDay = 86400 * TimeSpan::PerSecond;
constexpr std::chrono::sys_days FirstDayOfYear1 = std::chrono::year(1) / 1 / 1;

struct CivilDate {
  int year;
  int month;
  int day;
};

// Returns the number of days since 0001-01-01.
std::int64_t CountDaysSinceYear1(int year, int month, int day) {
  const std::chrono::sys_days date = std::chrono::year(year) / month / day;
  return (date - FirstDayOfYear1).count();
}

CivilDate FindCivilDate(std::int64_t daysSinceYear1) {
  const std::chrono::year_month_day date = FirstDayOfYear1 + std::chrono::days(daysSinceYear1);
  return {.year = static_cast<int>(date.year()),
          .month = static_cast<int>(static_cast<unsigned>(date.month())),
          .day = static_cast<int>(static_cast<unsigned>(date.day()))};
}

CivilDate ToCivilDate(const DateTime& date) {
  // The integer division drops the time of day.
  return FindCivilDate(date.Ticks() / TicksPerDay);
}
}  // namespace

int DateTime::DaysInMonth(int year, int month) {
  static constexpr std::array<int, 12> Days{31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  const bool isLeap = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
  // A month outside 1 to 12 makes at() throw std::out_of_range.
  return month == 2 && isLeap ? 29 : Days.at(static_cast<std::size_t>(month - 1));
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : _kind(kind) {
  // The order matters: DaysInMonth() may only be called once the month is known to be valid.
  const bool isValid = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 &&
                       day <= DaysInMonth(year, month) && hour >= 0 && hour < 24 && minute >= 0 &&
                       minute < 60 && second >= 0 && second < 60;
  if (!isValid) throw std::out_of_range("no such date");
  _ticks = CountDaysSinceYear1(year, month, day) * TicksPerDay +
           (hour * 3600LL + minute * 60LL + second) * TimeSpan::PerSecond;
}

int DateTime::Year() const {
  return ToCivilDate(*this).year;
}
int DateTime::Month() const {
  return ToCivilDate(*this).month;
}
int DateTime::Day() const {
  return ToCivilDate(*this).day;
}
int DateTime::Hour() const {
  return static_cast<int>(_ticks / (3600 * TimeSpan::PerSecond) % 24);
}
int DateTime::Minute() const {
  return static_cast<int>(_ticks / (60 * TimeSpan::PerSecond) % 60);
}
int DateTime::Second() const {
  return static_cast<int>(_ticks / TimeSpan::PerSecond % 60);
}
int DateTime::Millisecond() const {
  return static_cast<int>(_ticks / 10000 % 1000);
}
int DateTime::DayOfYear() const {
  // Adds 1 so that 1 January is day 1, not day 0.
  return static_cast<int>(_ticks / TicksPerDay - CountDaysSinceYear1(Year(), 1, 1)) + 1;
}
// 0001-01-01 was a Monday.
DayOfWeek DateTime::DayOfWeek() const {
  // Sunday has the value 0, so day 0, a Monday, needs the 1 that is added here.
  return static_cast<base::DayOfWeek>((_ticks / TicksPerDay + 1) % 7);
}

DateTime DateTime::AddMonths(int months) const {
  const CivilDate start = ToCivilDate(*this);
  // Counts months from zero so that division and remainder separate year and month. For 31 January
  // 2023 plus one month, 24277 gives the year 2023 and the remainder 1, which is February, and the
  // day is reduced to 28.
  const int totalMonths = start.year * 12 + start.month - 1 + months;
  const int year = totalMonths / 12;
  const int month = totalMonths % 12 + 1;
  const int day = std::min(start.day, DaysInMonth(year, month));
  // The constructor only takes whole seconds, so the time of day is added afterwards to keep every
  // tick. It also throws if the year leaves the range 1 to 9999.
  return DateTime(year, month, day, 0, 0, 0, _kind) + TimeOfDay();
}

DateTime DateTime::ToUniversalTime() const {
  if (_kind == DateKind::Utc) return *this;
  // The offset is requested for this date, not for the present moment. The subtraction keeps the
  // old kind, so the result has to be marked as UTC separately.
  return (*this - Runtime::Current().clock->OffsetAtLocal(*this)).WithKind(DateKind::Utc);
}

DateTime DateTime::ToLocalTime() const {
  if (_kind == DateKind::Local) return *this;
  return (*this + Runtime::Current().clock->OffsetAtUtc(*this)).WithKind(DateKind::Local);
}

std::string DateTime::ToString(std::string_view format) const {
  const CivilDate civil = ToCivilDate(*this);
  const auto partOf = [&](char letter) {
    switch (letter) {
      case 'y':
        return civil.year;
      case 'M':
        return civil.month;
      case 'd':
        return civil.day;
      case 'H':
        return Hour();
      case 'm':
        return Minute();
      case 's':
        return Second();
      case 'f':
        return Millisecond();
      default:
        return -1;
    }
  };
  std::string text;
  // Each pass handles a run of equal characters, whose length is the minimum number of digits. In
  // March, "M" gives "3" and "MM" gives "03".
  for (std::size_t runStart = 0; runStart < format.size();) {
    std::size_t runEnd = runStart;
    while (runEnd < format.size() && format[runEnd] == format[runStart]) ++runEnd;
    const int part = partOf(format[runStart]);
    // -1 marks characters that aren't pattern letters, such as ":" or "-".
    if (part < 0) {
      text.append(format.substr(runStart, runEnd - runStart));
    } else {
      char digits[16];
      // "yy" is the exception to the rule that a number is never shortened: 2024 becomes "24".
      std::snprintf(digits, sizeof digits, "%0*d", static_cast<int>(runEnd - runStart),
                    format[runStart] == 'y' && runEnd - runStart == 2 ? part % 100 : part);
      text += digits;
    }
    runStart = runEnd;
  }
  return text;
}

}  // namespace base
