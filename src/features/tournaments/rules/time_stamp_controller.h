// The server's clock, by which all times of tournaments count: the device's, less the difference that the
// last reply showed. A device's clock that is set back doesn't take it along. Unix seconds.
#pragma once

#include <algorithm>
#include <cstdint>

#include "base/runtime.h"
#include "base/signal.h"
#include "core/schedule/moments.h"

namespace tournaments {

// Times come from outside; none may leave the range of a date.
constexpr std::int64_t WithinCalendar(std::int64_t seconds) {
  return std::clamp<std::int64_t>(seconds, 0, 250'000'000'000);
}

class TimeStampController {
 public:
  static std::int64_t DeviceTimeStamp() { return core::UtcNow().ToUnix(); }
  std::int64_t ServerTimeStamp() const {
    const double since = base::Runtime::Current().clock->MonotonicWithSleep() - _toldAt;
    return std::max(DeviceTimeStamp() - _offset, _told + static_cast<std::int64_t>(since));
  }
  std::int64_t LocalOffsetFromServer() const { return _offset; }

  // False whenever the device's clock may have been set since.
  bool HasServerTimeStamp = false;
  base::Signal<> OnTimestamp;

  void UpdateTimeStamp(std::int64_t serverTime) {
    _told = WithinCalendar(serverTime);
    _toldAt = base::Runtime::Current().clock->MonotonicWithSleep();
    _offset = DeviceTimeStamp() - _told;
    HasServerTimeStamp = true;
    OnTimestamp.Invoke();
  }

  // The wait before the next request, as of the moment when it was set.
  std::int64_t NextUpdateOffset = 0;
  void UpdateNextUpdateTimeStamp(std::int64_t time) {
    NextUpdateOffset = WithinCalendar(time) - ServerTimeStamp();
  }

 private:
  std::int64_t _offset = 0;
  std::int64_t _told = 0;
  double _toldAt = 0;  // by `MonotonicWithSleep`
};

}  // namespace tournaments
