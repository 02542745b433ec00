// A start of the game that imports the games of many years.
#include <benchmark/benchmark.h>

#include "tests/features/migration/old_files.h"

namespace migration {
namespace {

void ImportsTwentyThousandGames(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    const core::TemporaryFolder old;
    test::WriteOldDatabase(old.path, {test::AndroidGames, test::AndroidMedals, test::AndroidWins(20'000)});
    test::Story story;
    story.Launch();
    state.ResumeTiming();
    story.Do("migrate android " + old.path.string());
  }
}
BENCHMARK(ImportsTwentyThousandGames)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

}  // namespace
}  // namespace migration
