// What an event waits for before it starts: dates, counts and things that must have happened, all of them.
// Which key of a configuration means which condition is the feature's own table.
//
//   _conditions.Start({AtTime(timers, DaysAfterInstall(installed, 2)),
//                      WhenTrue(wins.Changed, [&wins] { return wins.Count() >= 10; })},
//                     [this] { Begin(); });
#pragma once

#include "core/schedule/wall_timers.h"

namespace core {

// Watches until the subscription ends, and calls `reached` when it is met, also inside the call.
using StartCondition = std::function<base::Subscription(std::function<void()> reached)>;

template <class Time>
StartCondition AtTime(TimersOf<Time>& timers, Time time) {
  return [&timers, time](std::function<void()> reached) {
    return base::Subscription(
        [timer = timers.SetupTimer(time, std::move(reached))] { WallTimers::StopTimer(timer); });
  };
}

// Asked at the start and after each signal.
template <class... Args>
StartCondition WhenTrue(base::Signal<Args...>& changed, std::function<bool()> isMet) {
  return [&changed, isMet = std::move(isMet)](std::function<void()> reached) {
    if (isMet()) return reached(), base::Subscription();
    return changed.Subscribe([isMet, reached = std::move(reached)](Args...) {
      if (isMet()) reached();
    });
  };
}

StartCondition Never();

// Events begin in the morning: 07:00, that many days after the day of the installation.
LocalTime DaysAfterInstall(LocalTime installed, std::int64_t days);

class StartConditions {
 public:
  StartConditions() = default;
  StartConditions(const StartConditions&) = delete;

  // In place of those it waited for; nothing once they were reached. A condition that was met stays met.
  // `reached` is called once, inside when nothing is left to wait for, and may end this object.
  void Start(const std::vector<StartCondition>& conditions, std::function<void()> reached);
  void Abort();

  bool IsStarted() const { return _isStarted; }
  bool IsReached() const { return _isReached; }

 private:
  struct Watch {
    bool isMet = false;
    base::Subscription subscription;
  };
  void FinishIfAllAreMet();

  std::vector<Watch> _watches;
  std::function<void()> _reached;
  bool _isStarted = false;
  bool _isReached = false;
};

}  // namespace core
