// Reports how much memory the game needs. The targets in the benchmarks apply to a game in a real window with
// software rendering, for example with `xvfb-run -s '-screen 0 1920x1080x24'`.
#pragma once

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <string>

namespace year {

inline bool HasDisplay() {
  return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
}

// Reports the peak memory of a process. `status` is the text of /proc/PID/status.
inline void ReportPeakMemory(benchmark::State& state, const std::string& status) {
  constexpr std::string_view PeakMemory = "VmHWM:";  // in kilobytes
  const std::size_t position = status.find(PeakMemory);
  if (position == std::string::npos) return state.SkipWithError("the game has ended");
  const double kilobytes = std::stod(status.substr(position + PeakMemory.size()));
  state.counters["MB"] = kilobytes / 1000;
  state.SetLabel(HasDisplay() ? "in a window" : "off-screen");
}

}  // namespace year
