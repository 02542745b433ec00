// Measures how long it takes to import many years of played levels from the game's predecessor on Android.
#include <benchmark/benchmark.h>

#include "app/sudoku_project_context.h"
#include "features/migration/feature.h"
#include "tests/features/migration/old_files.h"
#include "tests/support/thread_clock.h"

namespace migration {
namespace {

// Writes the old app's files, with 20,000 played levels.
void WriteOldFilesOfManyYears(const base::Path& folder) {
  constexpr int OrdinaryWins = 17'974, DailyWins = 1826, ChallengesInProgress = 200;
  std::vector<std::string> statements{
      "BEGIN",
      test::AndroidGamesTable,
      test::AndroidMedalsTable,
      test::InsertAndroidWins(OrdinaryWins),
      test::InsertAndroidWins(DailyWins, "strftime('%d-%m-%Y', '2019-12-31', i || ' days')"),
      test::DefineNumbers(100) + "INSERT INTO SeasonMedal SELECT '05.01.2021', i, 'RIO_GOLD' FROM n"};
  for (int day = 0; day < ChallengesInProgress; ++day)
    statements.push_back(test::InsertAndroidSavedLevel("strftime('%d-%m-%Y', '2025-01-01', '" +
                                                       std::to_string(day) + " days')"));
  statements.push_back("COMMIT");
  test::WriteOldDatabase(folder, statements);
}

void Import20000Levels(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    const core::TemporaryFolder oldFolder;
    WriteOldFilesOfManyYears(oldFolder.path);
    test::Scenario scenario;
    scenario.Launch();
    state.ResumeTiming();
    scenario.Do("migrate android " + oldFolder.path.string());
  }
}
BENCHMARK(Import20000Levels)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

// Measures the longest frame from the beginning of the import until the menu opens.
void LongestFrameOfImport(benchmark::State& state) {
  for (auto _ : state) {
    constexpr int MaxFrames = 2000;
    const core::TemporaryFolder oldFolder;
    WriteOldFilesOfManyYears(oldFolder.path);
    bool hasImportBegun = false, hasImportSucceeded = false;
    double longestFrame = 0;
    test::Scenario scenario;
    scenario.Launch();
    const auto import = [&](core::Binding& project, ContinueStart continueStart) {
      hasImportBegun = true;
      const auto onFinished = [&](const auto& error) { hasImportSucceeded = !error; };
      Import(project,
             {.Application = OldApplication::Android, .Folder = oldFolder.path, .OnFinished = onFinished},
             std::move(continueStart));
    };
    core::ProjectContext::Get<app::SudokuProjectContext>().InterruptStartBefore("awards", import);
    const auto isMenuOpen = [&] { return hasImportSucceeded && scenario.Sees("tab_me"); };
    for (int frame = 0; frame < MaxFrames && !isMenuOpen(); ++frame) {
      const bool isDuringImport = hasImportBegun;
      const double start = test::ThreadSeconds();
      scenario.Wait(1.0 / 60);
      if (isDuringImport) longestFrame = std::max(longestFrame, test::ThreadSeconds() - start);
    }
    if (!hasImportSucceeded) state.SkipWithError("the import failed");
    state.SetIterationTime(longestFrame);
  }
}
BENCHMARK(LongestFrameOfImport)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace migration
