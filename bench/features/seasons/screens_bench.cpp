// Measures the screens of the seasonal events. Their packs have already been downloaded. The benchmark's
// argument selects the kind of event: 0 for a map, 1 for postcards.
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void VisitSeasonOnce(test::SeasonScreensScenario& scenario, benchmark::State& state) {
  state.range(0) == 0 ? scenario.StartMap() : scenario.StartPostcards();
  scenario.OpenEventScreen();
}

// Runs a frame, and decodes the pictures that it would need. This is usually part of drawing, but these
// benchmarks don't draw any frames.
void FrameWithPictures(test::SeasonScreensScenario& scenario) {
  scenario.Engine().Frame();
  for (const auto* image : scenario.Controller().WindowsManager().node().GetAllInChildren<engine::Image>(
           engine::NodeFilter::OnlyActive))
    if (image->IsEnabled()) benchmark::DoNotOptimize(image->GetTexture());
}

void OpensASeasonScreen(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  VisitSeasonOnce(scenario, state);
  for (auto _ : state) {
    state.PauseTiming();
    scenario.Controller().HideAllLiveOpsUi();
    scenario.Wait(0.1);
    state.ResumeTiming();
    // Open the screen during the measured frame, as a tap would. If it was already open, the measured frame
    // would also include work that the screen postpones to its second frame.
    scenario.Engine().Post([&scenario] { scenario.Controller().OpenLiveOpsFromBanner(); });
    FrameWithPictures(scenario);
  }
}
BENCHMARK(OpensASeasonScreen)->Arg(0)->Arg(1)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the time from the moment the player returns to the screen until the next group of levels can be
// played.
void CelebratesASeasonStage(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  test::SeasonScreensScenario scenario;
  VisitSeasonOnce(scenario, state);
  scenario.Controller().HideAllLiveOpsUi();
  scenario.Wait(0.1);
  scenario.Engine().Post([&] { scenario.CompleteLevelsAndReturn(1, state.range(0) == 0 ? 7 : 9); });
  FrameWithPictures(scenario);
  std::chrono::duration<double, std::milli> slowest{};
  const auto watch = [&](int frames) {
    while (frames-- > 0) {
      const auto start = Clock::now();
      FrameWithPictures(scenario);
      slowest = std::max<decltype(slowest)>(slowest, Clock::now() - start);
    }
  };
  for (auto _ : state) {
    watch(220);
    scenario.Tap("page_next", 0);
    watch(200);
  }
  state.counters["slowest_frame_ms"] = slowest.count();
}
BENCHMARK(CelebratesASeasonStage)->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
