// StartUntilFirstFrameIsDrawn measures how long the game needs to start, draw the first frame with software
// rendering, save it as a screenshot and quit. Target: less than 150 ms.
#include <benchmark/benchmark.h>

#include "base/programs.h"
#include "bench/app/timed_start.h"
#include "tests/support/programs_folder.h"
#include "tools/drive/game_process.h"

namespace {

void StartUntilFirstFrameIsDrawn(benchmark::State& state) {
  const base::Path screenshot = test::SharedTemporaryFolder() / "first-picture.png";
  const std::string shellCommand = "printf 'wait 0.02\\nshot " + screenshot.string() + "\\nquit\\n' | '" +
                                   (base::ProgramFolder() / "sudoku-drive").string() + "'";
  for (auto _ : state) {
    const auto result = base::RunProgram("/bin/sh", {"-c", shellCommand});
    if (!result || result->exitCode != 0) state.SkipWithError("sudoku-drive failed");
  }
  base::DeleteFile(screenshot);
}
BENCHMARK(StartUntilFirstFrameIsDrawn)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures a new player's first launch. It includes the download of several megabytes from the servers that
// the game simulates. Target: less than 120 ms.
void StartNewPlayerToMenu(benchmark::State& state) {
  for (auto _ : state) {
    const drive::TemporarySaveFolder folder("first-start");
    app::MeasureStartToMenu(state, "--data " + folder.Path().string());
  }
}
BENCHMARK(StartNewPlayerToMenu)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
