// Runs frames and remembers the slowest one, because players notice the slowest frame, not the average.
#pragma once

#include <algorithm>
#include <chrono>
#include <functional>

#include "engine/engine.h"

namespace test {

class SlowestFrameTimer {
 public:
  // Runs a frame. The measured time includes `beforeFrame`, which can, for example, scroll a list.
  void RunFrame(
      engine::Engine& engine, const std::function<void()>& beforeFrame = [] {}) {
    const auto start = std::chrono::steady_clock::now();
    beforeFrame();
    engine.Frame();
    _slowest = std::max<decltype(_slowest)>(_slowest, std::chrono::steady_clock::now() - start);
  }
  void RunFrames(engine::Engine& engine, int count) {
    for (int frame = 0; frame < count; ++frame) RunFrame(engine);
  }
  double Milliseconds() const { return _slowest.count(); }

 private:
  std::chrono::duration<double, std::milli> _slowest{};
};

}  // namespace test
