#include <benchmark/benchmark.h>

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/daily/host/sudoku_dc_controller.h"
#include "tests/support/story.h"
#include "ui/windows/windows_manager.h"

namespace daily {

namespace {

// From the call to the end of its first frame.
void OpenTheCalendar(benchmark::State& state) {
  test::Story story;
  story.Start();
  story.ToMenu();
  auto& days = core::ProjectContext::Get<SudokuDcController>();
  DailyChallengeContext::Get().Progress.SetTutorialShown(true);
  for (auto _ : state) {
    days.OpenCalendar(ShowCalendarPlacement::start_screen, "start");
    story.Engine().Frame();
    state.PauseTiming();
    days.RawController().WindowsManager().Unload();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenTheCalendar)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace

}  // namespace daily
