#include <benchmark/benchmark.h>

#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void SaveMoveInSeasonalLevel(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  scenario.StartMap();
  const int levelNumber = 1;
  float progress = 0.4f;
  for (auto _ : state) {
    progress = 0.9f - progress;  // alternates between 0.4 and 0.5
    scenario.SetLevelProgress(levelNumber, progress);
  }
}
BENCHMARK(SaveMoveInSeasonalLevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
