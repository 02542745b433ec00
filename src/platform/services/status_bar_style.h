// Defines whether the system's status bar has light or dark text.
#pragma once

#include "base/enum_names.h"

namespace platform {

enum class StatusBarStyle { Default = 0, Light = 1, Dark = 2 };

constexpr auto NamesOf(StatusBarStyle) {
  using enum StatusBarStyle;
  return base::EnumNames<StatusBarStyle>({{Default, "default"}, {Light, "light"}, {Dark, "dark"}});
}

}  // namespace platform
