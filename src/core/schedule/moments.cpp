/*
 * Reads the device clock from the current runtime and wraps the result in the matching time type.
 */
#include "core/schedule/moments.h"

#include "base/runtime.h"

namespace core {

namespace {
LocalTime AddCurrentUtcOffset(base::DateTime utc) {
  const base::Clock& clock = *base::Runtime::Current().clock;
  // With an offset of +1 h now, 12:00 UTC on a summer date becomes 13:00, even if +2 h applies
  // then.
  return LocalTime(utc + clock.OffsetAtUtc(clock.UtcNow()));
}
}  // namespace

LocalTime LocalNow() {
  return LocalTime(base::Runtime::Current().clock->Now());
}

UtcTime UtcNow() {
  return UtcTime(base::Runtime::Current().clock->UtcNow());
}

LocalTime ToLocal(UtcTime time) {
  return AddCurrentUtcOffset(time.ToDateTime());
}

LocalTime ToLocal(ServerTime time) {
  return AddCurrentUtcOffset(time.ToDateTime());
}

}  // namespace core
