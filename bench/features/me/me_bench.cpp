#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "menu/tab_bar_tabs_provider.h"
#include "tests/support/scenario.h"

namespace me {
namespace {

// Measures how long it takes to open the "Me" tab for the first time, including its first frame.
void OpenMeTab(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    std::optional<test::Scenario> scenario(std::in_place);
    scenario->Start();
    scenario->ToMenu();
    state.ResumeTiming();
    core::ProjectContext::Get<menu::TabBarTabsProvider>().OpenMe("start");
    scenario->Engine().Frame();
    state.PauseTiming();
    scenario.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenMeTab)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace me
