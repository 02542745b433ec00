// For a text whose lines will be put in reverse order, as some text fields need Arabic: its paragraphs are
// reversed first, so that they end up as they were. The book's own texts wrap Arabic by themselves.
#pragma once

#include <string>
#include <string_view>

namespace book {

// Paragraphs stand apart by an empty line. A single one gets a line break at its end.
inline std::string InverseTextByParagraphs(std::string_view text) {
  constexpr std::string_view Between = "\n\n";
  if (text.find(Between) == std::string_view::npos) return std::string(text) + '\n';
  std::string inverse;
  for (std::size_t end = 0; (end = text.find(Between)) != std::string_view::npos;
       text.remove_prefix(end + Between.size()))
    inverse.insert(0, std::string(Between).append(text.substr(0, end)));
  return std::string(text) + inverse;
}

}  // namespace book
