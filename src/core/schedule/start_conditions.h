// Waits until all conditions for the start of an event are met, such as a date or a number of wins.
//
//   _conditions.Start({AtTime(timers, DaysAfterInstall(installed, 2)),
//                      WhenTrue(wins.Changed, [&wins] { return wins.Count() >= 10; })},
//                     [this] { Begin(); });
#pragma once

#include "core/schedule/wall_timers.h"

namespace core {

// Watches a condition until the returned subscription ends, and calls `onMet` when the condition is met. This
// may happen before the function returns.
using StartCondition = std::function<base::Subscription(std::function<void()> onMet)>;

template <class Time>
StartCondition AtTime(TypedTimers<Time>& timers, Time time) {
  return [&timers, time](std::function<void()> onMet) {
    return base::Subscription(
        [timer = timers.SetupTimer(time, std::move(onMet))] { WallTimers::StopTimer(timer); });
  };
}

// Checks the condition immediately, and again each time `changed` is raised.
template <class... Args>
StartCondition WhenTrue(base::Signal<Args...>& changed, std::function<bool()> isMet) {
  return [&changed, isMet = std::move(isMet)](std::function<void()> onMet) {
    if (isMet()) {
      onMet();
      return base::Subscription();
    }
    return changed.Subscribe([isMet, onMet = std::move(onMet)](Args...) {
      if (isMet()) onMet();
    });
  };
}

StartCondition Never();

// Returns 07:00 on the day that is `days` days after the installation, because events begin in the morning.
LocalTime DaysAfterInstall(LocalTime installTime, std::int64_t days);

class StartConditions {
 public:
  StartConditions() = default;
  StartConditions(const StartConditions&) = delete;

  // Calls `onMet` once, when each condition has been met at least once. This may happen before Start()
  // returns, and `onMet` may destroy this object. Calling Start() again replaces the conditions, unless
  // `onMet` has already been called.
  void Start(const std::vector<StartCondition>& conditions, std::function<void()> onMet);
  void Abort();

  bool IsStarted() const { return _isStarted; }
  bool IsReached() const { return _areAllMet; }

 private:
  struct WatchedCondition {
    bool isMet = false;
    base::Subscription subscription;
  };
  void Watch(const StartCondition& watchCondition, WatchedCondition& watched);
  void FinishIfAllAreMet();

  std::vector<WatchedCondition> _watchedConditions;
  std::function<void()> _onAllMet;
  bool _isStarted = false;
  bool _areAllMet = false;
};

}  // namespace core
