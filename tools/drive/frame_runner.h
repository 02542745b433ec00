// Lets benchmarks measure each frame that a command runs. To do so, a benchmark adds an implementation of
// this interface to the service container. PassTime() then calls it instead of running the frame itself.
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
