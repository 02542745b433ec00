// Calls back at a point in time, however long the game was away meanwhile.
//
//   LocalTimers _timers{engine};
//   _finish = _timers.SetupTimer(finish, [this] { Finish(); });   // ends with its last handle
//
// Timers are looked at in every frame and whenever the focus changes. A callback that throws is reported.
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

// Says which callback a timer has. Asked twice for the same target and purpose, there is one timer.
struct TimerPurpose {
  const void* Owner = nullptr;  // none: unlike every other
  std::string_view What;        // a literal
  friend bool operator==(const TimerPurpose&, const TimerPurpose&) = default;
};

// In which order timers are called that are due together.
enum class TimerOrder { AsSet, LastFirst };

class WallTimers {
 public:
  WallTimers(const WallTimers&) = delete;
  // For all who hold it; harmless for none.
  static void StopTimer(const TimerHandle& timer);
  // Asks the clock now: at the start of a session, when a server has told its time.
  void UpdateAllTimers();

 protected:
  // A clock that doesn't run, as the last time that a server told, is followed by the real time since then.
  WallTimers(engine::Engine& engine, std::function<base::DateTime()> now, bool isClockRunning,
             TimerOrder order);
  ~WallTimers();
  TimerHandle Setup(base::DateTime target, std::function<void()> callback, TimerPurpose purpose);

 private:
  void Arm(TimerData& timer, base::DateTime now) const;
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
  // A target that is not in the future is called inside, and the answer is none.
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
  // `lastTold` may stand still between the server's answers; call UpdateAllTimers when it has moved.
  ServerTimers(engine::Engine& engine, std::function<ServerTime()> lastTold);
};

}  // namespace core
