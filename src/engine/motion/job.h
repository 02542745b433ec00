// One piece of work on a thread of its own, such as writing a large file. It takes values in and leaves
// values behind: it may not touch the engine, the log or a Ref.
//
//   const Job check(engine, [file, crc] { *crc = base::Crc32OfFile(file); });
//   while (!check.IsDone()) co_await NextFrame();
//
// Frames of the stepped clock outrun any disk, so there the work is waited for at once and its end is seen in
// the next frame: a test is the same every time.
#pragma once

#include <cstdint>
#include <functional>
#include <future>

namespace engine {

class Engine;

// Copies are the same job; the last of them waits for its end.
class Job {
 public:
  Job() = default;  // one that is done
  Job(const Engine& engine, std::function<void()> work, const Job* after = nullptr);

  bool IsDone() const;  // never in the frame of its start
  void Wait() const;    // throws what the work threw

 private:
  const Engine* _engine = nullptr;
  std::uint32_t _startFrame = 0;
  std::shared_future<void> _end;
};

}  // namespace engine
