// Measures the slowest frame of an animation. Benchmarks use it because players notice the slowest frame, not
// the average.
#pragma once

#include <algorithm>
#include <chrono>

#include "engine/engine.h"

namespace test {

// Runs `frames` frames and returns the duration of the slowest one in seconds.
inline double SlowestFrame(engine::Engine& engine, int frames) {
  std::chrono::duration<double> slowest{};
  for (int frame = 0; frame < frames; ++frame) {
    const auto start = std::chrono::steady_clock::now();
    engine.Frame();
    slowest = std::max<decltype(slowest)>(slowest, std::chrono::steady_clock::now() - start);
  }
  return slowest.count();
}

}  // namespace test
