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

// Identifies what a timer is for. If SetupTimer() is called twice with the same target and purpose, both
// calls return the same timer.
struct TimerPurpose {
  const void* Owner = nullptr;  // null: the timer is never shared
  std::string_view What;        // must be a string literal
  friend bool operator==(const TimerPurpose&, const TimerPurpose&) = default;
};

// The order in which callbacks run if several timers are due in the same frame.
enum class TimerOrder { OldestFirst, NewestFirst };

class WallTimers {
 public:
  WallTimers(const WallTimers&) = delete;
  // Stops the timer, even if other code still has handles to it. `timer` may be null.
  static void StopTimer(const TimerHandle& timer);
  // Recalculates when the timers are due, and runs the callbacks of those that are due now. Call this after
  // the clock has been set, for example when a server has reported its time.
  void UpdateAllTimers();

 protected:
  // Pass false as `doesClockAdvance` if `getTime` returns a fixed time, such as the last time that a server
  // reported. Each timer then measures its remaining time itself, starting when it is set up or recalculated.
  WallTimers(engine::Engine& engine, std::function<base::DateTime()> getTime, bool doesClockAdvance,
             TimerOrder order);
  ~WallTimers();
  TimerHandle StartOrReuse(base::DateTime target, std::function<void()> callback, TimerPurpose purpose);

 private:
  TimerHandle FindRunningTimer(base::DateTime target, TimerPurpose purpose) const;
  void SetDeadline(TimerData& timer, base::DateTime now) const;
  bool IsDue(const TimerData& timer, base::DateTime now) const;
  void ForgetStoppedTimers();
  void CallDueTimers();

  engine::Engine& _engine;
  std::function<base::DateTime()> _getTime;
  bool _doesClockAdvance;
  TimerOrder _order;
  std::vector<std::weak_ptr<TimerData>> _timers;
  base::Subscription _frameEnding;
  base::Subscription _focusChanged;
};

template <class Time>
class TypedTimers : public WallTimers {
 public:
  // If the target isn't in the future, calls `callback` immediately and returns null.
  [[nodiscard]] TimerHandle SetupTimer(Time target, std::function<void()> callback,
                                       TimerPurpose purpose = {}) {
    return StartOrReuse(target.ToDateTime(), std::move(callback), purpose);
  }

 protected:
  using WallTimers::WallTimers;
};

class LocalTimers final : public TypedTimers<LocalTime> {
 public:
  explicit LocalTimers(engine::Engine& engine, TimerOrder order = TimerOrder::OldestFirst);
};

class ServerTimers final : public TypedTimers<ServerTime> {
 public:
  // `getServerTime` returns the time that the server last reported. Call UpdateAllTimers() when it has
  // changed.
  ServerTimers(engine::Engine& engine, std::function<ServerTime()> getServerTime);
};

}  // namespace core
