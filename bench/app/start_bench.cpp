// The target: from the start of the process to its first picture in under 150 ms, off-screen with software
// OpenGL. Measured from outside, so it holds everything, the writing of the picture and the end as well.
#include <benchmark/benchmark.h>

#include "base/programs.h"

namespace {

void StartToFirstPicture(benchmark::State& state) {
  const base::Path picture = std::filesystem::temp_directory_path() / "first-picture.png";
  const std::string play = "printf 'wait 0.02\\nshot " + picture.string() + "\\nquit\\n' | '" +
                           (base::ProgramFolder() / "sudoku-drive").string() + "'";
  for (auto _ : state)
    if (const auto result = base::RunProgram("/bin/sh", {"-c", play}); !result || result->exitCode != 0)
      state.SkipWithError("sudoku-drive failed");
  base::DeleteFile(picture);
}
BENCHMARK(StartToFirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
