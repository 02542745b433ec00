// Retries an action after a delay, once for each call to ScheduleRetry(). The delay grows with each retry: 2
// seconds, 10 seconds, 18 seconds and so on, up to 60 seconds.
#pragma once

#include <functional>

#include "core/scene/tasks.h"

namespace puzzle_of_the_day {

class WebRequestRetryController {
 public:
  explicit WebRequestRetryController(engine::Engine& engine) : _tasks(engine) {}

  void ScheduleRetry(std::function<void()> action);  // replaces the action that is waiting
  void Retry();

 private:
  engine::Routine RetryAfterDelay(int seconds);

  int _retries = 0;
  std::function<void()> _onRetryAction;
  engine::RoutineHandle _scheduledRetry;
  core::Tasks _tasks;
};

}  // namespace puzzle_of_the_day
