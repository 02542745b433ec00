// Tries something again after 2, 10, 18, … seconds of real time, and at last once a minute.
#pragma once

#include <functional>

#include "core/scene/tasks.h"

namespace puzzle_of_the_day {

class WebRequestRetryController {
 public:
  explicit WebRequestRetryController(engine::Engine& engine) : _tasks(engine) {}

  void ScheduleRetry(std::function<void()> action);  // in the place of one that is waiting
  void Retry();

 private:
  engine::Routine RetryAfter(int seconds);

  int _retries = 0;
  std::function<void()> _onRetryAction;
  engine::RoutineHandle _waiting;
  core::Tasks _tasks;
};

}  // namespace puzzle_of_the_day
