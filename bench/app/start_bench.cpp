// StartToFirstPicture measures how long the game takes from launch until it has drawn its first frame. The
// game runs without a window and uses software rendering. The time also includes saving the frame as a
// picture and closing the game. Target: less than 150 ms.
#include <benchmark/benchmark.h>

#include "base/programs.h"
#include "bench/app/timed_start.h"
#include "tests/support/programs_folder.h"
#include "tools/drive/game_process.h"

namespace {

void StartToFirstPicture(benchmark::State& state) {
  const base::Path picture = test::SharedTemporaryFolder() / "first-picture.png";
  const std::string play = "printf 'wait 0.02\\nshot " + picture.string() + "\\nquit\\n' | '" +
                           (base::ProgramFolder() / "sudoku-drive").string() + "'";
  for (auto _ : state)
    if (const auto result = base::RunProgram("/bin/sh", {"-c", play}); !result || result->exitCode != 0)
      state.SkipWithError("sudoku-drive failed");
  base::DeleteFile(picture);
}
BENCHMARK(StartToFirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures a new player's first launch. The game also creates the player's files and downloads 9 MB. Target:
// less than 120 ms.
void StartToMenu(benchmark::State& state) {
  for (auto _ : state) {
    const drive::TemporarySaveFolder folder("first-start");
    app::TimeStartToMenu(state, "--data " + folder.Path().string());
  }
}
BENCHMARK(StartToMenu)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
