// Bound in the project's container by whoever wants a hand in the frames that commands let pass, to time
// them.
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
