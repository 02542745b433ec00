// Calls a function at a given date and time. If the game is in the background at that time, the function is
// called when the game returns.
//
//   LocalTimers _timers{engine};
//   _finish = _timers.SetupTimer(finish, [this] { Finish(); });   // runs until all handles are destroyed
//
// Timers are checked in each frame, and when the game window gains or loses focus. Exceptions in callbacks
// are logged.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "core/schedule/moments.h"

namespace engine {
class Engine;
}

namespace core {

struct TimerData;
using TimerHandle = std::shared_ptr<TimerData>;

// Identifies what a timer is for. If SetupTimer() is called again with the same target and purpose, it
// returns the existing timer instead of creating another one.
struct TimerPurpose {
  const void* Owner = nullptr;  // null: the timer is never shared
  std::string_view What;        // must be a string literal
  friend bool operator==(const TimerPurpose&, const TimerPurpose&) = default;
};

// The order in which timers are called if they are due in the same frame.
enum class TimerOrder { AsSet, LastFirst };

class WallTimers {
 public:
  WallTimers(const WallTimers&) = delete;
  // Stops the timer, even if other code still has handles to it. `timer` may be null.
  static void StopTimer(const TimerHandle& timer);
  // Reads the clock again and calls the timers that are due. Call this when the clock has been set, for
  // example when a server has reported its time.
  void UpdateAllTimers();

 protected:
  // `isClockRunning` is false if `now` returns a time that doesn't advance by itself, such as the last time
  // that a server reported. The timers then add the real time that has passed since.
  WallTimers(engine::Engine& engine, std::function<base::DateTime()> now, bool isClockRunning,
             TimerOrder order);
  ~WallTimers();
  TimerHandle Setup(base::DateTime target, std::function<void()> callback, TimerPurpose purpose);

 private:
  void SetDeadline(TimerData& timer, base::DateTime now) const;
  bool IsDue(const TimerData& timer, base::DateTime now) const;
  void CallDue();

  engine::Engine& _engine;
  std::function<base::DateTime()> _now;
  bool _isClockRunning;
  TimerOrder _order;
  std::vector<std::weak_ptr<TimerData>> _timers;
  base::Subscription _frames;
  base::Subscription _focus;
};

template <class Time>
class TimersOf : public WallTimers {
 public:
  // If the target isn't in the future, calls `callback` immediately and returns null.
  [[nodiscard]] TimerHandle SetupTimer(Time target, std::function<void()> callback,
                                       TimerPurpose purpose = {}) {
    return Setup(target.Reading(), std::move(callback), purpose);
  }

 protected:
  using WallTimers::WallTimers;
};

class LocalTimers final : public TimersOf<LocalTime> {
 public:
  explicit LocalTimers(engine::Engine& engine, TimerOrder order = TimerOrder::AsSet);
};

class ServerTimers final : public TimersOf<ServerTime> {
 public:
  // `getServerTime` returns the time that the server last reported. Call UpdateAllTimers() when this time has
  // changed.
  ServerTimers(engine::Engine& engine, std::function<ServerTime()> getServerTime);
};

}  // namespace core
