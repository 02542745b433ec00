// The target: from the start of the process to its first picture in under 150 ms, off-screen with software
// OpenGL. Measured from outside, so it holds everything, the writing of the picture and the end as well.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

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

double ProcessorSecondsOfPrograms() {
  rusage used{};
  getrusage(RUSAGE_CHILDREN, &used);
  const auto seconds = [](timeval time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
  };
  return seconds(used.ru_utime) + seconds(used.ru_stime);
}

// The target: under 100 ms of processor time for a first start up to the menu. Nothing is drawn, so that the
// drivers' time does not count.
void StartToMenu(benchmark::State& state) {
  const std::string play =
      "printf 'wait 1\\ndie\\n' | '" + (base::ProgramFolder() / "sudoku-drive").string() + "'";
  for (auto _ : state) {
    const double before = ProcessorSecondsOfPrograms();
    if (!base::RunProgram("/bin/sh", {"-c", play})) state.SkipWithError("sudoku-drive failed");
    state.SetIterationTime(ProcessorSecondsOfPrograms() - before);
  }
}
BENCHMARK(StartToMenu)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
