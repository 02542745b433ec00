// Recognises the command-line options --help and -h.
#pragma once

#include <algorithm>
#include <span>
#include <string_view>

namespace base {

// If this returns true, the program prints its options and does nothing else.
inline bool AsksForHelp(std::span<const char* const> words) {
  return std::ranges::any_of(words, [](std::string_view word) { return word == "--help" || word == "-h"; });
}

}  // namespace base
