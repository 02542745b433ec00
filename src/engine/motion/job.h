// Runs some work, such as writing a large file, on a separate thread. The work may only use the values that
// it captures. It must not use the engine, the log or a Ref.
//
//   const Job check(engine, [file, crc] { *crc = base::Crc32OfFile(file); });
//   while (!check.IsDone()) co_await NextFrame();
//
// With the simulated clock, the constructor blocks until the work is done, and IsDone returns true from the
// next frame on. Otherwise, the work could take a different number of frames in each run, and tests could get
// different results. If EngineSettings::isDeviceSlow is set, the work instead starts a random number of
// frames later, in the frame in which IsDone first returns true.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

class Engine;

// Copies refer to the same job. Destroying the last copy waits until the work has ended.
class Job {
 public:
  Job() = default;  // a job that is already done
  // If there is a `previousJob`, the work starts when that job has finished.
  Job(const Engine& engine, std::function<void()> work, const Job* previousJob = nullptr);

  bool IsDone() const;  // never true in the frame in which the job started
  void Wait() const;    // rethrows an exception that was thrown by the work

 private:
  struct Work;

  const Engine* _engine = nullptr;
  std::uint32_t _earliestEndFrame = 0;
  std::shared_ptr<Work> _work;  // null if the job is done from the beginning
};

}  // namespace engine
