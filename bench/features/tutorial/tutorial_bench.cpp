// Measures frame times in the window that explains the rules of the game, excluding the graphics driver.
#include <benchmark/benchmark.h>

#include "bench/engine/picture_builder.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/tutorial/animations/classic_animations.h"
#include "menu/features.h"
#include "tests/support/scenario.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {
namespace {

struct RulesScenario {
  RulesScenario() { scenario.Start({.features = {{"tutorial"}}}); }
  void Open(base::GameMode mode) {
    const bool isPopup = true;
    ui::OpenFor(core::ProjectContext::Get<ui::WindowsManager>(),
                menu::TutorialWindowSettings{.GameMode = mode}, isPopup);
  }
  void RunFrame() {
    scenario.Engine().Frame();
    picture.Build(scenario.Engine());
  }

  test::Scenario scenario;
  test::PictureBuilder picture;
};

// Measures how long it takes to open the rules. The window is recreated in each iteration.
void OpenRules(benchmark::State& state) {
  const bool isKiller = state.range(0) == 1;
  RulesScenario rules;
  for (auto _ : state) {
    rules.Open(isKiller ? base::GameMode::Killer : base::GameMode::Classic);
    rules.RunFrame();
    state.PauseTiming();
    rules.scenario.Tap("skip");
    state.ResumeTiming();
  }
}
BENCHMARK(OpenRules)->ArgName("killer")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(20);

void RunFrameOfRulesAnimation(benchmark::State& state) {
  RulesScenario rules;
  rules.Open(base::GameMode::Classic);
  rules.scenario.Tap("page_next");
  auto& animation = *rules.scenario.Engine().GetScenes().FindFirst<ClassicTutorialAnimationStep2>();
  for (auto _ : state) {
    if (animation.IsFinished()) {
      animation.Reset();
      animation.Play();
    }
    rules.RunFrame();
  }
}
BENCHMARK(RunFrameOfRulesAnimation)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tutorial
