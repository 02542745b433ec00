#include <benchmark/benchmark.h>

#include "features/seasons/rules/progress_collection.h"
#include "tests/features/seasons/screens_story.h"

namespace seasons {
namespace {

// Every move stores the records of all events anew; a year has 26 of them.
void StoreAMoveOfASeasonalLevel(benchmark::State& state) {
  test::SeasonScreensStory story;
  story.StartMap();
  const auto event = story.Controller().CurrentEvent();
  auto& collection = core::ProjectContext::Get<SudokuLiveOpsProgressCollection>();
  for (int id = 1; id <= state.range(0); ++id) {
    collection.SetProgress(id, event->Progress());
    collection.SetLevels(id, LiveOpsEventType::map, *event->Implementation().LevelsProgress());
  }
  int moves = 0;
  for (auto _ : state) story.Begin(1, ++moves % 2 ? 0.4f : 0.5f);
}
BENCHMARK(StoreAMoveOfASeasonalLevel)->Unit(benchmark::kMillisecond)->Arg(0)->Arg(26)->Arg(130);

}  // namespace
}  // namespace seasons
