// Measures how much CPU time the game needs to start.
#pragma once

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "base/programs.h"
#include "base/terms/window_ids.h"
#include "base/text.h"

namespace app {

inline double ProcessorSecondsOfChildProcesses() {
  rusage usage{};
  getrusage(RUSAGE_CHILDREN, &usage);
  const auto toSeconds = [](timeval time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6;
  };
  return toSeconds(usage.ru_utime) + toSeconds(usage.ru_stime);
}

// Measures the CPU time of all threads during the game's first second, in which the menu opens. Nothing is
// drawn.
inline void MeasureStartToMenu(benchmark::State& state, const std::string& options) {
  const std::string shellCommand = base::Format("printf 'wait 1\\nscreen\\ndie\\n' | '{0}' {1}",
                                                (base::ProgramFolder() / "sudoku-drive").string(), options);
  const double secondsBefore = ProcessorSecondsOfChildProcesses();
  const auto result = base::RunProgram("/bin/sh", {"-c", shellCommand});
  state.SetIterationTime(ProcessorSecondsOfChildProcesses() - secondsBefore);
  const std::string menuId = base::Format("\"{0}\"", base::WindowsId::MainMenuWindow);
  const bool hasMenuOpened = result && result->output.find(menuId) != std::string::npos;
  if (!hasMenuOpened) state.SkipWithError("the menu did not appear");
}

}  // namespace app
