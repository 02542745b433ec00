// How the system writes in its status bar.
#pragma once

#include <array>
#include <utility>

namespace platform {

enum class StatusBarStyle { Default = 0, Light = 1, Dark = 2 };

constexpr auto EnumNames(StatusBarStyle*) {
  using enum StatusBarStyle;
  return std::array{std::pair{"default", Default}, std::pair{"light", Light}, std::pair{"dark", Dark}};
}

}  // namespace platform
