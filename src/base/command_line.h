// Recognises the command-line options --help and -h.
#pragma once

#include <algorithm>
#include <span>
#include <string_view>

namespace base {

// Returns true if the user asked for help. The program should then print its options and exit.
inline bool IsHelpRequested(std::span<const char* const> arguments) {
  return std::ranges::any_of(
      arguments, [](std::string_view argument) { return argument == "--help" || argument == "-h"; });
}

}  // namespace base
