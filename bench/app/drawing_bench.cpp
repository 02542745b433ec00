// Measures how long it takes to draw screens with many large shapes, masks and pictures. The processor time
// includes all threads of the graphics driver. So without graphics acceleration, it shows the cost of each
// pixel.
#include <benchmark/benchmark.h>

#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "tests/support/scenario.h"

namespace app {
namespace {

// Each iteration draws one frame, and waits until the driver has finished it.
void DrawFrames(benchmark::State& state, test::Scenario& scenario) {
  engine::Renderer& renderer = scenario.Engine().GetRenderer();
  renderer.ReadScreen();  // prepares shaders and pictures
  renderer.DrawOnlyForScreenshots(false);
  const std::uint64_t framesBefore = renderer.CountDrawnFrames();
  for (auto _ : state) {
    renderer.RequestRedraw();
    scenario.Wait(1.0 / 60);
  }
  const auto drawnFrames = static_cast<std::int64_t>(renderer.CountDrawnFrames() - framesBefore);
  const bool wasEachFrameDrawn = drawnFrames == state.iterations();
  if (!wasEachFrameDrawn) state.SkipWithError("not every iteration has drawn one frame");
}

void DrawFrameOfHint(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.NewGame();
  const double opening = 2;
  scenario.Tap("hint", opening);
  DrawFrames(state, scenario);
}
BENCHMARK(DrawFrameOfHint)->Unit(benchmark::kMillisecond)->Iterations(60)->MeasureProcessCPUTime();

void DrawFrameOfWin(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.PlayAndWin();
  DrawFrames(state, scenario);
}
BENCHMARK(DrawFrameOfWin)->Unit(benchmark::kMillisecond)->Iterations(60)->MeasureProcessCPUTime();

}  // namespace
}  // namespace app
