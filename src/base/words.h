// Reading a text word by word, without copies.
#pragma once

#include <algorithm>
#include <string_view>

namespace base {

// Takes the first word and the blanks before it off the text. Empty when there is none left.
inline std::string_view TakeWord(std::string_view& text) {
  constexpr std::string_view Blanks = " \t\r\n";
  text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(Blanks));
  text.remove_prefix(word.size());
  return word;
}

}  // namespace base
