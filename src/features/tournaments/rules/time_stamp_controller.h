// The tournament server's clock, in Unix seconds. All tournament times use it. Between responses, the time is
// calculated on the device.
#pragma once

#include <algorithm>
#include <cstdint>

#include "base/runtime.h"
#include "base/signal.h"
#include "core/schedule/moments.h"

namespace tournaments {

// Limits a time to the range that a date can represent, because times in files and responses can be invalid.
constexpr std::int64_t ClampToCalendar(std::int64_t seconds) {
  return std::clamp<std::int64_t>(seconds, 0, 250'000'000'000);
}

class TimeStampController {
 public:
  static std::int64_t DeviceTimeStamp() { return core::UtcNow().ToUnix(); }
  std::int64_t ServerTimeStamp() const {
    const double elapsed = base::Runtime::Current().clock->MonotonicWithSleep() - _receivedAt;
    return std::max(DeviceTimeStamp() - _offset, _receivedTime + static_cast<std::int64_t>(elapsed));
  }
  std::int64_t LocalOffsetFromServer() const { return _offset; }

  // False until the first response arrives. Becomes false again when a session starts or the game returns to
  // the foreground, because the device's clock may have been changed in the meantime.
  bool HasServerTimeStamp = false;
  base::Signal<> OnTimestamp;

  void UpdateTimeStamp(std::int64_t serverTime) {
    _receivedTime = ClampToCalendar(serverTime);
    _receivedAt = base::Runtime::Current().clock->MonotonicWithSleep();
    _offset = DeviceTimeStamp() - _receivedTime;
    HasServerTimeStamp = true;
    OnTimestamp.Invoke();
  }

  // Seconds until the next request, counted from the moment when this value was set.
  std::int64_t NextUpdateOffset = 0;
  void UpdateNextUpdateTimeStamp(std::int64_t time) {
    NextUpdateOffset = ClampToCalendar(time) - ServerTimeStamp();
  }

 private:
  std::int64_t _offset = 0;
  std::int64_t _receivedTime = 0;
  double _receivedAt = 0;  // value of `MonotonicWithSleep` when `_receivedTime` was set
};

}  // namespace tournaments
