// Measures the animations that are shown over a level. The first frame of each animation includes the time to
// create it.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "game/window/views/game_window_view.h"
#include "game/window/window_features.h"
#include "tests/support/scenario.h"

namespace countdown {
namespace {

void PlaysAnOverlay(benchmark::State& state, const std::string& layout) {
  using Clock = std::chrono::steady_clock;
  test::Scenario scenario;
  scenario.Start({.features = {{"countdown"}}});
  scenario.NewGame();
  auto& view = *scenario.Engine().GetScenes().FindFirst<game::GameWindowView>();
  std::chrono::duration<double, std::milli> worst{};
  for (auto _ : state) {
    auto start = Clock::now();
    bool isIn = false;
    auto& overlay = *engine::Template(layout).Make(view.node()).Get<game::IGameInterAnimation>();
    overlay.Setup({[&isIn] { isIn = true; }, {}}, view.CanvasMainUi(), view.CanvasGameArea(),
                  view.GameArea().WorldPosition());
    overlay.Play();
    for (int frame = 0; frame < 200 && !isIn; ++frame) {
      scenario.Engine().Frame();
      const auto now = Clock::now();
      worst = std::max<decltype(worst)>(worst, now - std::exchange(start, now));
    }
    if (!isIn) state.SkipWithError("the overlay did not appear");
  }
  state.counters["worst_ms"] = worst.count();
}
BENCHMARK_CAPTURE(PlaysAnOverlay, praise, "layouts/countdown/praise")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PlaysAnOverlay, ring, "layouts/countdown/ring")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PlaysAnOverlay, spinner, "layouts/countdown/spinner")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace countdown
