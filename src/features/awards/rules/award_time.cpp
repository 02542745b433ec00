/*
 * Converts between DateTime ticks and whole seconds since 1970, and measures time from the
 * runtime's clock. Nothing here shifts time zones: a local time gives local seconds.
 */
#include "features/awards/rules/award_time.h"

#include "base/runtime.h"

namespace awards {

namespace {
constexpr std::int64_t UnixEpochTicks = 621'355'968'000'000'000;
constexpr std::int64_t TicksPerSecond = base::TimeSpan::PerSecond;
}  // namespace

std::uint64_t ToUnixTime(base::DateTime time) {
  // Fractions of a second are dropped. `time` must not lie before 1970, because a negative
  // difference would wrap to a huge unsigned number.
  return static_cast<std::uint64_t>((time.Ticks() - UnixEpochTicks) / TicksPerSecond);
}

base::DateTime ToDateTimeFromUnix(std::uint64_t seconds) {
  constexpr std::uint64_t MaxSeconds = (base::DateTime::MaxTicks - UnixEpochTicks) / TicksPerSecond;
  // Checked before the multiplication, which could otherwise overflow or pass MaxTicks.
  const std::uint64_t validSeconds = seconds <= MaxSeconds ? seconds : 0;
  return base::DateTime(UnixEpochTicks + static_cast<std::int64_t>(validSeconds) * TicksPerSecond);
}

std::uint64_t UnixTimeNow() {
  return ToUnixTime(base::Runtime::Current().clock->Now());
}

int GetTime1s(base::DateTime startTime) {
  return static_cast<int>((base::Runtime::Current().clock->Now() - startTime).ticks / TicksPerSecond);
}

}  // namespace awards
