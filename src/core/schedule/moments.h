// Points in time by the clock that they are read from. The three don't mix: the player can set the device's
// clock and travel to another zone, the servers' time is the true one.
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
  constexpr explicit Moment(base::DateTime reading) : _reading(reading.Ticks(), Clock::Kind) {}
  // Seconds from 1970-01-01 00:00 on this same clock, whatever its zone; a fraction is dropped.
  static Moment FromUnix(std::int64_t seconds) {
    return Moment(base::DateTime(UnixEpoch + seconds * base::TimeSpan::PerSecond));
  }
  std::int64_t ToUnix() const { return (_reading.Ticks() - UnixEpoch) / base::TimeSpan::PerSecond; }

  base::DateTime Reading() const { return _reading; }
  Moment Date() const { return Moment(_reading.Date()); }
  base::TimeSpan TimeOfDay() const { return _reading.TimeOfDay(); }
  Moment AddDays(double days) const { return Moment(_reading.AddDays(days)); }
  Moment AddSeconds(double seconds) const { return Moment(_reading.AddSeconds(seconds)); }

  friend Moment operator+(Moment moment, base::TimeSpan span) { return Moment(moment._reading + span); }
  friend Moment operator-(Moment moment, base::TimeSpan span) { return Moment(moment._reading - span); }
  friend base::TimeSpan operator-(Moment a, Moment b) { return a._reading - b._reading; }
  friend auto operator<=>(const Moment&, const Moment&) = default;

 private:
  static constexpr std::int64_t UnixEpoch = 621'355'968'000'000'000;
  base::DateTime _reading{0, Clock::Kind};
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

using LocalTime = Moment<LocalClock>;    // what the player's clock shows
using UtcTime = Moment<DeviceUtcClock>;  // the same clock without its zone
using ServerTime = Moment<ServerClock>;  // UTC, as a server told it

LocalTime LocalNow();
UtcTime UtcNow();
// By the offset that the device has now, not the one that it will have then.
LocalTime ToLocal(UtcTime time);
LocalTime ToLocal(ServerTime time);

}  // namespace core
