// Recognises the command-line options --help and -h.
#pragma once

#include <algorithm>
#include <span>
#include <string_view>

namespace base {

// Returns whether the user asked for help. If so, the program should only print its options and exit.
inline bool IsHelpRequested(std::span<const char* const> arguments) {
  return std::ranges::any_of(
      arguments, [](std::string_view argument) { return argument == "--help" || argument == "-h"; });
}

}  // namespace base
