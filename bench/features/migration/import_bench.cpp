// Measures how long it takes to import many years of played levels from the game's predecessor on Android.
#include <benchmark/benchmark.h>

#include "app/sudoku_project_context.h"
#include "features/migration/feature.h"
#include "tests/features/migration/old_files.h"
#include "tests/support/thread_clock.h"

namespace migration {
namespace {

// The three counts add up to 20,000 levels. The dates of daily wins and saved levels don't
// overlap: 1826 days after 31 December 2019 is 30 December 2024, and the saved levels start on 1
// January 2025.
void WriteAndroidDatabaseWith20000Levels(const base::Path& folder) {
  constexpr int OrdinaryWins = 17'974, DailyWins = 1826, ChallengesInProgress = 200;
  std::vector<std::string> statements{
      "BEGIN",
      test::AndroidGamesTable,
      test::AndroidMedalsTable,
      test::AndroidWinsSql(OrdinaryWins),
      test::AndroidWinsSql(DailyWins, "strftime('%d-%m-%Y', '2019-12-31', i || ' days')"),
      test::DefineNumbers(100) + "INSERT INTO SeasonMedal SELECT '05.01.2021', i, 'RIO_GOLD' FROM n"};
  for (int day = 0; day < ChallengesInProgress; ++day)
    statements.push_back(
        test::AndroidSavedLevelSql("strftime('%d-%m-%Y', '2025-01-01', '" + std::to_string(day) + " days')"));
  // One transaction around all statements spares SQLite a separate commit for each of them.
  statements.push_back("COMMIT");
  test::WriteOldDatabase(folder, statements);
}

void Import20000Levels(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    const core::TemporaryFolder oldFolder;
    WriteAndroidDatabaseWith20000Levels(oldFolder.path);
    // Declared after the folder, so the game is destroyed before the folder with its old database.
    test::Scenario scenario;
    scenario.Launch();
    state.ResumeTiming();
    scenario.Do("migrate android " + oldFolder.path.string());
  }
}
BENCHMARK(Import20000Levels)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(3);

// Connects the import's callbacks, which set the flags, with the frame loop, which reads them.
// After a failed import, `hasSucceeded` stays false.
struct ImportProgress {
  bool hasBegun = false;
  bool hasSucceeded = false;
};

// Makes the launched game interrupt its startup for an import. `progress` must outlive the import.
void ImportDuringStartup(const base::Path& oldFolder, ImportProgress& progress) {
  // Copies the folder's path, because this runs in a later frame, when the function's arguments
  // may be gone.
  const auto runImport = [oldFolder, &progress](core::Binding& project, ContinueStart continueStart) {
    progress.hasBegun = true;
    const auto onFinished = [&progress](const auto& error) { progress.hasSucceeded = !error; };
    Import(project, {.Application = OldApplication::Android, .Folder = oldFolder, .OnFinished = onFinished},
           std::move(continueStart));
  };
  core::ProjectContext::Get<app::SudokuProjectContext>().InterruptStartBefore("awards", runImport);
}

// Measures the longest frame of an import, from its second frame until the menu opens.
void LongestFrameOfImport(benchmark::State& state) {
  for (auto _ : state) {
    const core::TemporaryFolder oldFolder;
    WriteAndroidDatabaseWith20000Levels(oldFolder.path);
    ImportProgress progress;
    test::Scenario scenario;
    scenario.Launch();
    ImportDuringStartup(oldFolder.path, progress);
    constexpr int MaxFrames = 2000;
    double longestFrame = 0;
    // Success alone is not enough, because the rest of the startup still has to run before the
    // menu opens.
    const auto isMenuOpen = [&] { return progress.hasSucceeded && scenario.Sees("tab_me"); };
    // A failed import never fulfills the condition, so the limit of 2000 frames ends the loop.
    for (int frame = 0; frame < MaxFrames && !isMenuOpen(); ++frame) {
      // Read before the frame runs. The frame that sets the flag is therefore left out, and the
      // one after it is the first to count.
      const bool isDuringImport = progress.hasBegun;
      const double start = test::ThreadSeconds();
      scenario.Wait(1.0 / 60);
      if (isDuringImport) longestFrame = std::max(longestFrame, test::ThreadSeconds() - start);
    }
    if (!progress.hasSucceeded) state.SkipWithError("the import failed");
    // Google Benchmark expects seconds here, and converts them to milliseconds only for the
    // report.
    state.SetIterationTime(longestFrame);
  }
}
BENCHMARK(LongestFrameOfImport)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace
}  // namespace migration
