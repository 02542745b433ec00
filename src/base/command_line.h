// Recognises the command-line options --help and -h.
#pragma once

#include <algorithm>
#include <span>
#include <string_view>

namespace base {

// Returns whether the user asked for help. If so, the program should only print its options and exit.
inline bool AsksForHelp(std::span<const char* const> words) {
  return std::ranges::any_of(words, [](std::string_view word) { return word == "--help" || word == "-h"; });
}

}  // namespace base
