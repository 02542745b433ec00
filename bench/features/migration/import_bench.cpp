// Measures a start of the game that imports many years of played levels from the earlier Android app.
#include <benchmark/benchmark.h>

#include "app/sudoku_project_context.h"
#include "features/migration/feature.h"
#include "tests/features/migration/old_files.h"
#include "tests/support/thread_clock.h"

namespace migration {
namespace {

// Writes the files of the earlier app with 20,000 levels, including the daily challenges of five years and
// 200 challenges in progress.
void WriteYearsOfGames(const base::Path& folder) {
  std::vector<std::string> statements{
      "BEGIN",
      test::AndroidGamesTable,
      test::AndroidMedalsTable,
      test::InsertAndroidWins(17'974),
      test::InsertAndroidWins(1826, "strftime('%d-%m-%Y', '2019-12-31', i || ' days')"),
      test::DefineNumbers(100) + "INSERT INTO SeasonMedal SELECT '05.01.2021', i, 'RIO_GOLD' FROM n"};
  for (int day = 0; day < 200; ++day)
    statements.push_back(test::InsertAndroidSavedLevel("strftime('%d-%m-%Y', '2025-01-01', '" +
                                                       std::to_string(day) + " days')"));
  statements.push_back("COMMIT");
  test::WriteOldDatabase(folder, statements);
}

void ImportsTwentyThousandGames(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    const core::TemporaryFolder old;
    WriteYearsOfGames(old.path);
    test::Scenario scenario;
    scenario.Launch();
    state.ResumeTiming();
    scenario.Do("migrate android " + old.path.string());
  }
}
BENCHMARK(ImportsTwentyThousandGames)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

// Measures the longest frame from the beginning of the import until the menu opens. During this time, the
// game also starts the features that have to wait for the import.
void LongestFrameOfAnImport(benchmark::State& state) {
  for (auto _ : state) {
    const core::TemporaryFolder old;
    WriteYearsOfGames(old.path);
    bool hasBegun = false, hasEnded = false;
    double longest = 0;
    test::Scenario scenario;
    scenario.Launch();
    const auto import = [&](core::Binding& project, ContinueStart goOn) {
      hasBegun = true;
      const auto end = [&](const auto& failure) { hasEnded = !failure; };
      Import(project, {OldApplication::Android, old.path, end}, std::move(goOn));
    };
    core::ProjectContext::Get<app::SudokuProjectContext>().InterruptStartBefore("awards", import);
    for (int frame = 0; frame < 2000 && !(hasEnded && scenario.Sees("tab_me")); ++frame) {
      const bool counts = hasBegun;
      const double start = test::ThreadSeconds();
      scenario.Wait(1.0 / 60);
      if (counts) longest = std::max(longest, test::ThreadSeconds() - start);
    }
    if (!hasEnded) state.SkipWithError("the import failed");
    state.SetIterationTime(longest);
  }
}
BENCHMARK(LongestFrameOfAnImport)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace migration
