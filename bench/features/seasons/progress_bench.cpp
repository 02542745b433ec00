#include <benchmark/benchmark.h>

#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void StoreAMoveOfASeasonalLevel(benchmark::State& state) {
  test::SeasonScreensScenario scenario;
  scenario.StartMap();
  int moves = 0;
  for (auto _ : state) scenario.SetLevelProgress(1, ++moves % 2 ? 0.4f : 0.5f);
}
BENCHMARK(StoreAMoveOfASeasonalLevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
