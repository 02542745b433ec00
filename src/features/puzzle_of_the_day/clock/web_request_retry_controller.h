// Repeats an action after growing pauses of 2, 10, 18, … and at most 60 seconds of real time.
#pragma once

#include <functional>

#include "core/scene/tasks.h"

namespace puzzle_of_the_day {

class WebRequestRetryController {
 public:
  explicit WebRequestRetryController(engine::Engine& engine) : _tasks(engine) {}

  void ScheduleRetry(std::function<void()> action);  // replaces an action that is still waiting
  void Retry();

 private:
  engine::Routine RetryAfter(int seconds);

  int _retries = 0;
  std::function<void()> _onRetryAction;
  engine::RoutineHandle _waiting;
  core::Tasks _tasks;
};

}  // namespace puzzle_of_the_day
