// Measures the CPU time that a frame takes on the main thread, including its preparation for drawing. While
// drawing is on, the time also includes the graphics driver.
#pragma once

#include "bench/engine/picture_builder.h"
#include "engine/engine.h"
#include "tests/support/thread_clock.h"

namespace test {

class FrameTimer {
 public:
  // Runs one frame and returns its CPU time in seconds.
  double Frame(engine::Engine& engine) {
    const base::Subscription subscription = engine.FrameEnding.Subscribe([&] { _picture.Build(engine); });
    const double start = ThreadSeconds();
    engine.Frame();
    return ThreadSeconds() - start;
  }
  // Runs frames and returns the CPU time of the slowest one in seconds.
  double FindSlowestFrame(engine::Engine& engine, int frameCount) {
    double slowest = 0;
    for (int frame = 0; frame < frameCount; ++frame) slowest = std::max(slowest, Frame(engine));
    return slowest;
  }

 private:
  PictureBuilder _picture;
};

}  // namespace test
