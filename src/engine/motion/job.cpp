#include "engine/motion/job.h"

#include <utility>

#include "engine/engine.h"

namespace engine {

Job::Job(const Engine& engine, std::function<void()> work, const Job* previousJob)
    : _engine(&engine), _startFrame(engine.FrameNumber()) {
  std::shared_future<void> previousResult;
  if (previousJob) previousResult = previousJob->_result;
  auto waitAndWork = [work = std::move(work), previousResult = std::move(previousResult)]() mutable {
    // Release `previousResult` and `work` as early as possible. Otherwise, each job would keep all previous
    // jobs and their data in memory.
    if (previousResult.valid()) previousResult.wait();
    previousResult = {};
    const std::function<void()> workReleasedAtEnd = std::exchange(work, nullptr);
    workReleasedAtEnd();
  };
  _result = std::async(std::launch::async, std::move(waitAndWork));
  if (engine.Settings().hasSimulatedClock) _result.wait();
}

bool Job::IsDone() const {
  if (!_result.valid()) return true;
  return _engine->FrameNumber() != _startFrame &&
         _result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Job::Wait() const {
  if (_result.valid()) _result.get();
}

}  // namespace engine
