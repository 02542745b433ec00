#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/daily/host/sudoku_dc_controller.h"
#include "tests/support/scenario.h"
#include "tests/support/slowest_frame.h"
#include "ui/windows/windows_manager.h"

namespace daily {

namespace {

// Measures how long it takes to open the calendar, including its first frame.
void OpenDailyCalendar(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.ToMenu();
  auto& dailyChallenges = core::ProjectContext::Get<SudokuDcController>();
  DailyChallengeContext::Get().Progress.SetTutorialShown(true);
  for (auto _ : state) {
    dailyChallenges.OpenCalendar(ShowCalendarPlacement::start_screen, "start");
    scenario.Engine().Frame();
    state.PauseTiming();
    dailyChallenges.RawController().WindowsManager().Unload();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenDailyCalendar)->Unit(benchmark::kMillisecond)->Iterations(20);

// Measures the slowest frame after the player has completed the last missing day of a month: a star flies to
// its day, all days are animated, and the window with the cup opens.
void SlowestFrameWhileWinningCup(benchmark::State& state) {
  for (auto _ : state) {
    test::Scenario scenario;
    scenario.SetNow({2026, 3, 31, 10, 0, 0, base::DateKind::Utc});
    scenario.Start();
    scenario.ToMenu();
    DailyChallengeDataController& progress = DailyChallengeContext::Get().Progress;
    progress.SetTutorialShown(true);
    const float fullProgress = 1;
    for (int day = 1; day < 31; ++day) progress.UpdateProgressForDay({2026, 3, day}, fullProgress);
    scenario.Tap("banner_daily");
    scenario.GetTo("st_game");
    scenario.Win();
    scenario.Wait(5);  // for the popups after a win
    scenario.GetTo("dc_win_screen");
    scenario.Tap("ok", 0);
    state.SetIterationTime(test::SlowestFrame(scenario.Engine(), 480));
    if (scenario.Screen() != "dc_get_award") return state.SkipWithError("the cup did not appear");
  }
}
BENCHMARK(SlowestFrameWhileWinningCup)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

void SlowestFrameWhileTurningMonth(benchmark::State& state) {
  test::Scenario scenario;
  scenario.Start();
  scenario.ToMenu();
  DailyChallengeContext::Get().Progress.SetTutorialShown(true);
  scenario.Tap("tab_daily", 2);
  for (auto _ : state) {
    scenario.Tap("previous_month", 0);
    state.SetIterationTime(test::SlowestFrame(scenario.Engine(), 60));
  }
  const std::string threeMonthsBeforeStart = "December 2025";
  if (scenario.Read("month_name") != threeMonthsBeforeStart)
    state.SkipWithError("the calendar has not turned back by three months");
}
BENCHMARK(SlowestFrameWhileTurningMonth)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);

}  // namespace

}  // namespace daily
