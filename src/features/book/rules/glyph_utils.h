// Prepares Arabic text for text fields that draw its lines from bottom to top. Reversing the paragraphs first
// makes them appear in the right order. Not needed at the moment, because the text fields of the story book
// wrap Arabic text correctly.
#pragma once

#include <string>
#include <string_view>

namespace book {

// Reverses the order of the paragraphs, which are separated by empty lines. A text with only one paragraph
// just gets a line break at its end.
inline std::string InverseTextByParagraphs(std::string_view text) {
  constexpr std::string_view ParagraphSeparator = "\n\n";
  if (text.find(ParagraphSeparator) == std::string_view::npos) return std::string(text) + '\n';
  std::string reversedText;
  for (std::size_t end = 0; (end = text.find(ParagraphSeparator)) != std::string_view::npos;
       text.remove_prefix(end + ParagraphSeparator.size()))
    reversedText.insert(0, std::string(ParagraphSeparator).append(text.substr(0, end)));
  return std::string(text) + reversedText;
}

}  // namespace book
