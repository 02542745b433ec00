// Replaces the function that runs the frames during commands. Benchmarks add an implementation to the service
// container to measure each frame.
#pragma once

namespace engine {
class Engine;
}

namespace drive {

class IFrameRunner {
 public:
  virtual ~IFrameRunner() = default;
  virtual void RunFrame(engine::Engine& engine) = 0;
};

}  // namespace drive
