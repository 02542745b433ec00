// Measures the slowest frame of the animations that are shown on top of a level. The first frame includes
// creating the animation.
#include <benchmark/benchmark.h>

#include "bench/engine/slowest_frame_timer.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "game/window/views/game_window_view.h"
#include "game/window/window_features.h"
#include "tests/support/scenario.h"

namespace countdown {
namespace {

// Creates the overlay as a child of the game window's node. The callback must be passed to Setup
// before Play starts the animation that reports to it.
void PlayOverlay(game::GameWindowView& view, const std::string& layout, std::function<void()> onAppeared) {
  auto& overlay = *engine::Template(layout).Make(view.node()).Get<game::IGameInterAnimation>();
  overlay.Setup({.OnInAnimationComplete = std::move(onAppeared), .OnOutAnimationComplete = {}},
                view.CanvasMainUi(), view.CanvasGameArea(), view.GameArea().WorldPosition());
  overlay.Play();
}

// Fails if the overlay's appearing animation has not completed within `MaxFrames` frames. The
// benchmark's own time covers all frames up to that moment, and the `worst_ms` counter holds the
// slowest one.
void PlayOverlayAnimation(benchmark::State& state, const std::string& layout) {
  constexpr int MaxFrames = 200;
  test::Scenario scenario;
  scenario.Start({.features = {{"countdown"}}});
  scenario.NewGame();
  auto& view = *scenario.Engine().GetScenes().FindFirst<game::GameWindowView>();
  test::SlowestFrameTimer timer;
  for (auto _ : state) {
    bool hasAppeared = false;
    const auto onAppeared = [&hasAppeared] { hasAppeared = true; };
    // Creating the overlay inside the measured frame makes loading its layout count towards the
    // slowest frame.
    timer.RunFrame(scenario.Engine(), [&] { PlayOverlay(view, layout, onAppeared); });
    // Starts at 1 because the frame above was the first, so at most 200 frames run in total.
    for (int frame = 1; frame < MaxFrames && !hasAppeared; ++frame) timer.RunFrame(scenario.Engine());
    if (!hasAppeared) state.SkipWithError("the overlay did not appear");
  }
  state.counters["worst_ms"] = timer.Milliseconds();
}
// The last argument is passed on as `layout`, and `praise` only becomes part of the benchmark's
// name.
BENCHMARK_CAPTURE(PlayOverlayAnimation, praise, "layouts/countdown/praise")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PlayOverlayAnimation, ring, "layouts/countdown/ring")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PlayOverlayAnimation, spinner, "layouts/countdown/spinner")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace countdown
