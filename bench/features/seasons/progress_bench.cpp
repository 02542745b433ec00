/*
 * Measures how long it takes to save a changed progress of one level on a seasonal map.
 */
#include <benchmark/benchmark.h>

#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void SaveMoveInSeasonalLevel(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  scenario.StartMap();
  const int levelNumber = 1;
  bool hasMoreDigits = false;
  for (auto _ : state) {
    // Alternates between 0.5 and 0.4, so that no call repeats the previous value.
    hasMoreDigits = !hasMoreDigits;
    scenario.SetLevelProgress(levelNumber, hasMoreDigits ? 0.5f : 0.4f);
  }
}
BENCHMARK(SaveMoveInSeasonalLevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
