/*
 * Starts coroutines on the engine without a host and keeps their handles, so that the destructor
 * can stop them. Background work is a chain of jobs, each followed by a coroutine that checks once
 * per frame whether its job is done.
 */
#include "core/scene/tasks.h"

#include "engine/engine.h"

namespace core {

namespace {
engine::Routine CallAfterSeconds(float seconds, std::function<void()> action) {
  co_await engine::Seconds(seconds);
  action();
}

engine::Routine CallAfterJob(engine::Job job, std::function<void()> action) {
  while (!job.IsDone()) co_await engine::NextFrame();
  job.Wait();
  action();
}
}  // namespace

Tasks::~Tasks() {
  for (const engine::RoutineHandle& routine : _routines) routine.Stop();
}

engine::RoutineHandle Tasks::Start(engine::Routine routine) {
  const engine::RoutineHandle handle = _engine.GetRoutines().Start(std::move(routine), nullptr);
  // Drops the handles of finished routines, so the list doesn't grow with each call.
  std::erase_if(_routines, [](const engine::RoutineHandle& task) { return !task.IsRunning(); });
  _routines.push_back(handle);
  return handle;
}

engine::RoutineHandle Tasks::CallAfter(float gameSeconds, std::function<void()> action) {
  return Start(CallAfterSeconds(gameSeconds, std::move(action)));
}

void Tasks::Run(std::function<void()> work, std::function<void()> onFinished) {
  // Passes the previous job as the predecessor before the assignment replaces it, which keeps the
  // work in order.
  _lastJob = engine::Job(_engine, std::move(work), &_lastJob);
  Start(CallAfterJob(_lastJob, std::move(onFinished)));
}

}  // namespace core
