// Benchmarks for the screens of seasonal events, with all files already downloaded. The argument is 0 for a
// map and 1 for postcards.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/draw/image.h"
#include "engine/engine.h"
#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

bool IsMap(const benchmark::State& state) {
  return state.range(0) == 0;
}

void StartSeasonAndOpenScreen(test::SeasonScreensScenario& scenario, const benchmark::State& state) {
  if (IsMap(state))
    scenario.StartMap();
  else
    scenario.StartPostcards();
  scenario.OpenEventScreen();
}

// Runs a frame and loads its pictures. Normally, drawing does this, but these benchmarks don't draw.
void RunFrameAndLoadPictures(test::SeasonScreensScenario& scenario) {
  scenario.Engine().Frame();
  const engine::Node& windows = scenario.Controller().WindowsManager().node();
  for (const auto* image : windows.GetAllInChildren<engine::Image>(engine::NodeFilter::OnlyActive))
    if (image->IsEnabled()) benchmark::DoNotOptimize(image->GetTexture());
}

// Runs frames and returns the duration of the slowest one.
double MeasureSlowestFrameMilliseconds(test::SeasonScreensScenario& scenario, int frameCount) {
  using Clock = std::chrono::steady_clock;
  std::chrono::duration<double, std::milli> slowest{};
  for (int frame = 0; frame < frameCount; ++frame) {
    const auto start = Clock::now();
    RunFrameAndLoadPictures(scenario);
    slowest = std::max<decltype(slowest)>(slowest, Clock::now() - start);
  }
  return slowest.count();
}

void OpenSeasonScreen(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  StartSeasonAndOpenScreen(scenario, state);
  for (auto _ : state) {
    state.PauseTiming();
    scenario.Controller().HideAllLiveOpsUi();
    scenario.Wait(0.1);
    state.ResumeTiming();
    // Open the screen during the measured frame, as a tap would. If it were opened earlier, the measurement
    // would also include work that normally happens in the screen's second frame.
    scenario.Engine().Post([&scenario] { scenario.Controller().OpenLiveOpsFromBanner(); });
    RunFrameAndLoadPictures(scenario);
  }
}
BENCHMARK(OpenSeasonScreen)->Arg(0)->Arg(1)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the animation that unlocks the next group of levels.
void CelebrateCompletedSeasonStage(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  StartSeasonAndOpenScreen(scenario, state);
  scenario.Controller().HideAllLiveOpsUi();
  scenario.Wait(0.1);
  const int firstLevel = 1, lastLevel = scenario.GetLastLevelOfStage(1);
  for (auto _ : state) {
    state.PauseTiming();
    scenario.Engine().Post([&] { scenario.CompleteLevelsAndReturn(firstLevel, lastLevel); });
    RunFrameAndLoadPictures(scenario);
    state.ResumeTiming();
    constexpr int FramesUntilRewardIsShown = 220, FramesAfterClaimingReward = 200;
    const double slowestBeforeClaiming = MeasureSlowestFrameMilliseconds(scenario, FramesUntilRewardIsShown);
    scenario.Tap("page_next", 0);
    const double slowestAfterClaiming = MeasureSlowestFrameMilliseconds(scenario, FramesAfterClaimingReward);
    state.counters["slowest_frame_ms"] = std::max(slowestBeforeClaiming, slowestAfterClaiming);
  }
}
BENCHMARK(CelebrateCompletedSeasonStage)->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
