#include "engine/motion/job.h"

#include "engine/engine.h"

namespace engine {

Job::Job(const Engine& engine, std::function<void()> work, const Job* after)
    : _engine(&engine), _startFrame(engine.FrameNumber()) {
  std::shared_future<void> before;
  if (after) before = after->_end;
  _end = std::async(std::launch::async, [work = std::move(work), before = std::move(before)]() mutable {
    // Release `before` and `work` as early as possible. Otherwise, each job would keep all earlier jobs and
    // their data in memory.
    if (before.valid()) std::exchange(before, {}).wait();
    std::exchange(work, {})();
  });
  if (engine.Settings().hasSimulatedClock) _end.wait();
}

bool Job::IsDone() const {
  if (!_end.valid()) return true;
  return _engine->FrameNumber() != _startFrame &&
         _end.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Job::Wait() const {
  if (_end.valid()) _end.get();
}

}  // namespace engine
