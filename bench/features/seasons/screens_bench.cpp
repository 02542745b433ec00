// Measures the screens of the seasonal events after their packs have been downloaded. The argument selects
// the kind of event: 0 for a map, 1 for postcards.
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

// Runs a frame. This benchmark doesn't draw any frames, so this function decodes the pictures that drawing
// would need.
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
    // Open the screen within the frame, as a tap does. If it was opened earlier, this would also measure work
    // that the screen leaves to its second frame.
    scenario.Engine().Post([&scenario] { scenario.Controller().OpenLiveOpsFromBanner(); });
    FrameWithPictures(scenario);
  }
}
BENCHMARK(OpensASeasonScreen)->Arg(0)->Arg(1)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the time from the player's return to the screen until the next stage can be played.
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
