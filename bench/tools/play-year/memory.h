// Reports how much memory the game needs. The targets apply to a game that runs in a real window with
// software rendering, for example with `xvfb-run -s '-screen 0 1920x1080x24'`. Without a window, the frames
// are larger and need more memory.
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
  constexpr std::string_view Peak = "VmHWM:";
  const std::size_t at = status.find(Peak);
  if (at == std::string::npos) return state.SkipWithError("the game has ended");
  state.counters["MB"] = std::stod(status.substr(at + Peak.size())) / 1000;
  state.SetLabel(HasDisplay() ? "in a window" : "off-screen");
}

}  // namespace year
