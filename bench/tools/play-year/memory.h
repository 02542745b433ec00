// The targets for memory apply to a real window with software OpenGL. `xvfb-run -s '-screen 0 1920x1080x24'`
// provides one. Off-screen, the picture is larger and needs more memory.
#pragma once

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <string>

namespace year {

inline bool HasDisplay() {
  return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
}

// `status` is the text of /proc/PID/status.
inline void ReportPeakMemory(benchmark::State& state, const std::string& status) {
  constexpr std::string_view Peak = "VmHWM:";
  const std::size_t at = status.find(Peak);
  if (at == std::string::npos) return state.SkipWithError("the game has ended");
  state.counters["MB"] = std::stod(status.substr(at + Peak.size())) / 1000;
  state.SetLabel(HasDisplay() ? "in a window" : "off-screen");
}

}  // namespace year
