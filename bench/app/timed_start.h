// Launches the game as a separate process, and measures how much CPU time it needs to start.
#pragma once

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "base/programs.h"
#include "base/terms/window_ids.h"
#include "base/text.h"

namespace app {

inline double ProcessorSecondsOfPrograms() {
  rusage used{};
  getrusage(RUSAGE_CHILDREN, &used);
  const auto seconds = [](timeval time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
  };
  return seconds(used.ru_utime) + seconds(used.ru_stime);
}

// Measures the CPU time of all threads during the game's first second. By then, the menu has opened and the
// simulated servers have responded. Nothing is drawn, so the graphics driver isn't included.
inline void TimeStartToMenu(benchmark::State& state, const std::string& options) {
  const std::string play = base::Format("printf 'wait 1\\nscreen\\ndie\\n' | '{0}' {1}",
                                        (base::ProgramFolder() / "sudoku-drive").string(), options);
  const double before = ProcessorSecondsOfPrograms();
  const auto result = base::RunProgram("/bin/sh", {"-c", play});
  state.SetIterationTime(ProcessorSecondsOfPrograms() - before);
  const std::string menu = base::Format("\"{0}\"", base::WindowsId::MainMenuWindow);
  if (!result || result->output.find(menu) == std::string::npos)
    state.SkipWithError("the menu did not appear");
}

}  // namespace app
