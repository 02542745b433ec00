// Lets benchmarks measure each frame that PassTime() runs. If this service exists, PassTime() calls it
// instead of running the frame itself.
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
