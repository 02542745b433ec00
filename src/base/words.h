// Splits text into words without copying it.
#pragma once

#include <algorithm>
#include <string_view>

namespace base {

// Removes the first word and the white space before it from `text`, and returns the word. Returns an empty
// string if there is no word left.
inline std::string_view TakeWord(std::string_view& text) {
  constexpr std::string_view WhiteSpace = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(WhiteSpace), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(WhiteSpace));
  text.remove_prefix(word.size());
  return word;
}

}  // namespace base
