// Measures the CPU time that a frame takes on the main thread. This includes everything that the game and the
// engine do to prepare the frame for drawing, but not the calls to the graphics driver.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "engine/engine.h"
#include "tests/support/thread_clock.h"

namespace test {

class FrameTimer {
 public:
  // Runs one frame and returns its CPU time in seconds.
  double Frame(engine::Engine& engine) {
    const base::Subscription drawing = engine.FrameEnding.Subscribe([&] { BuildPicture(engine); });
    const double start = ThreadSeconds();
    engine.Frame();
    return ThreadSeconds() - start;
  }

 private:
  void BuildPicture(engine::Engine& engine) {
    const base::Vec2 size{static_cast<float>(engine.GetDevice().Width()),
                          static_cast<float>(engine.GetDevice().Height())};
    const float scale = size.y / engine::ViewHeight;
    _order.Collect(engine);
    _batches.Build(_order, {scale, 0, 0, scale, size.x / 2, size.y / 2}, size);
  }

  engine::DrawOrder _order;
  engine::Batches _batches;
};

}  // namespace test
