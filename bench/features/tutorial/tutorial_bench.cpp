// Measures the window that explains the rules of the game, without the graphics driver.
#include <benchmark/benchmark.h>

#include "engine/draw/batches.h"
#include "engine/draw/draw_order.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/tutorial/animations/classic_animations.h"
#include "menu/features.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {
namespace {

struct Reader {
  Reader() { scenario.Start({.features = {{"tutorial"}}}); }
  void Open(base::GameMode mode) {
    ui::OpenFor(core::ProjectContext::Get<ui::WindowsManager>(),
                menu::TutorialWindowSettings{.GameMode = mode}, true);
  }
  void Frame() {
    scenario.Engine().Frame();
    order.Collect(scenario.Engine());
    batches.Build(order, {216, 0, 0, 216, 540, 1080}, {1080, 2160});
  }

  test::Scenario scenario;
  engine::DrawOrder order;
  engine::Batches batches;
};

// Measures how long it takes to open the rules. The window is recreated in each iteration.
void OpenTheRules(benchmark::State& state) {
  Reader reader;
  for (auto _ : state) {
    reader.Open(state.range(0) == 0 ? base::GameMode::Classic : base::GameMode::Killer);
    reader.Frame();
    state.PauseTiming();
    reader.scenario.Tap("skip");
    state.ResumeTiming();
  }
}
BENCHMARK(OpenTheRules)->ArgName("killer")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(20);

void AFrameOfTheRulesAnimation(benchmark::State& state) {
  Reader reader;
  reader.Open(base::GameMode::Classic);
  reader.scenario.Tap("page_next");
  auto& animation = *reader.scenario.Engine().GetScenes().FindFirst<ClassicTutorialAnimationStep2>();
  for (auto _ : state) {
    if (animation.IsFinished()) {
      animation.Reset();
      animation.Play();
    }
    reader.Frame();
  }
}
BENCHMARK(AFrameOfTheRulesAnimation)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tutorial
