// A start of the game that imports the games of many years.
#include <benchmark/benchmark.h>

#include <ctime>

#include "app/sudoku_project_context.h"
#include "features/migration/feature.h"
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

// Of this thread only: under the stepped clock a frame waits for the workers.
double ThreadSeconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

// From the frame after its beginning to its end, with the start of the features that had to wait.
void LongestFrameOfAnImport(benchmark::State& state) {
  for (auto _ : state) {
    const core::TemporaryFolder old;
    test::WriteOldDatabase(old.path, {test::AndroidGames, test::AndroidMedals, test::AndroidWins(20'000)});
    bool hasBegun = false, hasEnded = false;
    double longest = 0;
    test::Story story;
    story.Launch();
    const auto import = [&](core::Binding& project, std::function<void()> goOn) {
      hasBegun = true;
      const auto end = [&](const auto& failure) { hasEnded = !failure; };
      Import(project, {OldApplication::Android, old.path, end}, std::move(goOn));
    };
    core::ProjectContext::Get<app::SudokuProjectContext>().HaltBefore("awards", import);
    for (int frame = 0; frame < 2000 && !hasEnded; ++frame) {
      const bool counts = hasBegun;
      const double start = ThreadSeconds();
      story.Wait(1.0 / 60);
      if (counts) longest = std::max(longest, ThreadSeconds() - start);
    }
    if (!hasEnded) state.SkipWithError("the import failed");
    state.SetIterationTime(longest);
  }
}
BENCHMARK(LongestFrameOfAnImport)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace migration
