#include <benchmark/benchmark.h>

#include "tests/features/seasons/screens_scenario.h"

namespace seasons {
namespace {

void StoreAMoveOfASeasonalLevel(benchmark::State& state) {
  test::SeasonScreensStory story;
  story.StartMap();
  int moves = 0;
  for (auto _ : state) story.Begin(1, ++moves % 2 ? 0.4f : 0.5f);
}
BENCHMARK(StoreAMoveOfASeasonalLevel)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace seasons
