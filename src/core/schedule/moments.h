// Points in time, with a separate type for each clock so that they can't be mixed up. Only server time is
// reliable, because players can change the device clock.
//
//   const LocalTime finish = LocalTime::FromUnix(start) + TimeSpan::FromDays(7);
//   if (LocalNow() >= finish) …
#pragma once

#include "base/date_time.h"

namespace core {

template <class Clock>
class Moment {
 public:
  constexpr Moment() = default;
  constexpr explicit Moment(base::DateTime dateTime) : _dateTime(dateTime.Ticks(), Clock::Kind) {}
  // FromUnix() and ToUnix() count seconds since 1970-01-01 00:00. For LocalTime, this is midnight in local
  // time, not in UTC.
  static Moment FromUnix(std::int64_t seconds) {
    return Moment(base::DateTime(UnixEpoch + seconds * base::TimeSpan::PerSecond));
  }
  std::int64_t ToUnix() const { return (_dateTime.Ticks() - UnixEpoch) / base::TimeSpan::PerSecond; }

  base::DateTime ToDateTime() const { return _dateTime; }
  Moment Date() const { return Moment(_dateTime.Date()); }
  base::TimeSpan TimeOfDay() const { return _dateTime.TimeOfDay(); }
  Moment AddDays(double days) const { return Moment(_dateTime.AddDays(days)); }
  Moment AddSeconds(double seconds) const { return Moment(_dateTime.AddSeconds(seconds)); }

  friend Moment operator+(Moment moment, base::TimeSpan span) { return Moment(moment._dateTime + span); }
  friend Moment operator-(Moment moment, base::TimeSpan span) { return Moment(moment._dateTime - span); }
  friend base::TimeSpan operator-(Moment a, Moment b) { return a._dateTime - b._dateTime; }
  friend auto operator<=>(const Moment&, const Moment&) = default;

 private:
  static constexpr std::int64_t UnixEpoch = 621'355'968'000'000'000;
  base::DateTime _dateTime{0, Clock::Kind};
};

struct LocalClock {
  static constexpr base::DateKind Kind = base::DateKind::Local;
};
struct DeviceUtcClock {
  static constexpr base::DateKind Kind = base::DateKind::Utc;
};
struct ServerClock {
  static constexpr base::DateKind Kind = base::DateKind::Utc;
};

using LocalTime = Moment<LocalClock>;    // the time that the device shows
using UtcTime = Moment<DeviceUtcClock>;  // UTC according to the device
using ServerTime = Moment<ServerClock>;  // UTC according to a server

LocalTime LocalNow();
UtcTime UtcNow();
// Converts a UTC time to local time. Always uses the device's current offset from UTC, even if summer time
// begins or ends between now and `time`.
LocalTime ToLocal(UtcTime time);
LocalTime ToLocal(ServerTime time);

}  // namespace core
