#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/math/math_puzzle_controller.h"
#include "tests/support/scenario.h"

namespace math {
namespace {

// Measures how long it takes to open the math level with the most tiles, including its first frame.
void OpenLargestMathLevel(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.ToMenu();
  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  const int indexInLevelList = 999, wonLevelsAndTutorial = 1000;
  store.SetValue("mplvl", wonLevelsAndTutorial);
  store.SetValue("mpseqlvl", indexInLevelList);
  for (auto _ : state) {
    core::ProjectContext::Get<MathPuzzleController>().OpenWindowWithoutFade();
    scenario.Engine().Frame();
  }
}
BENCHMARK(OpenLargestMathLevel)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace math
