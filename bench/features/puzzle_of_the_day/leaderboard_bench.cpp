#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/puzzle_of_the_day/sudoku_of_the_day_controller.h"
#include "tests/support/scenario.h"
#include "tests/support/slowest_frame.h"

namespace puzzle_of_the_day {
namespace {

// Opens the leaderboard, and runs frames until the menu has faded out and the rows are visible.
void OpenLeaderboardOfPuzzleOfTheDay(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.ToMenu();
  auto& controller = core::ProjectContext::Get<SudokuOfTheDayController>();
  const int levelId = 1, milliseconds = 200'000;
  controller.OnSudokuOfTheDayWin(levelId, milliseconds, base::LevelDifficulty::Easy);
  double slowestFrame = 0;
  for (auto _ : state) {
    controller.OpenLeaderboard("start");
    slowestFrame = std::max(slowestFrame, test::SlowestFrame(scenario.Engine(), 45));
    state.PauseTiming();
    scenario.Back(1);
    state.ResumeTiming();
  }
  state.counters["worst_ms"] = slowestFrame * 1000;
}
BENCHMARK(OpenLeaderboardOfPuzzleOfTheDay)->Unit(benchmark::kMillisecond)->Iterations(10);

// Measures how long it takes to read the list of all puzzles of the day. The game does this at most once per
// launch, usually when the player starts a new puzzle of the day.
void ReadLevelsOfPuzzleOfTheDay(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  for (auto _ : state) {
    SudokuOfTheDayData data(scenario.Engine(), scenario.Folder());
    benchmark::DoNotOptimize(data.LevelPacks().size());
  }
}
BENCHMARK(ReadLevelsOfPuzzleOfTheDay)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace

}  // namespace puzzle_of_the_day
