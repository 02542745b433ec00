#include "engine/motion/job.h"

#include <algorithm>
#include <future>
#include <utility>

#include "engine/engine.h"

namespace engine {

struct Job::Work {
  ~Work() {  // also runs the work now if it is still delayed
    if (result.valid()) result.wait();
  }
  std::shared_future<void> result;
};

Job::Job(const Engine& engine, std::function<void()> work, const Job* previousJob)
    : _engine(&engine), _earliestEndFrame(engine.FrameNumber() + 1), _work(std::make_shared<Work>()) {
  const bool isDelayed = engine.Settings().isDeviceSlow;
  if (isDelayed) {
    constexpr int MaxDelayedFrames = 60;
    _earliestEndFrame += static_cast<std::uint32_t>(engine.GetRuntime().random.Range(0, MaxDelayedFrames));
    if (previousJob) _earliestEndFrame = std::max(_earliestEndFrame, previousJob->_earliestEndFrame);
  }
  std::shared_future<void> previousResult;
  if (previousJob && previousJob->_work) previousResult = previousJob->_work->result;
  auto waitAndWork = [work = std::move(work), previousResult = std::move(previousResult)]() mutable {
    // Release `previousResult` and `work` as early as possible. Otherwise, each job would keep all previous
    // jobs and their data in memory.
    if (previousResult.valid()) previousResult.wait();
    previousResult = {};
    const std::function<void()> workReleasedAtEnd = std::exchange(work, nullptr);
    workReleasedAtEnd();
  };
  // Delayed work runs on the main thread, as soon as someone waits for its result.
  _work->result = std::async(isDelayed ? std::launch::deferred : std::launch::async, std::move(waitAndWork));
  if (engine.Settings().hasSimulatedClock && !isDelayed) _work->result.wait();
}

bool Job::IsDone() const {
  if (!_work) return true;
  if (_engine->FrameNumber() < _earliestEndFrame) return false;
  if (_engine->Settings().isDeviceSlow) _work->result.wait();
  return _work->result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Job::Wait() const {
  if (_work) _work->result.get();
}

}  // namespace engine
