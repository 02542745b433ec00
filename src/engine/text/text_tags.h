// A tagged text taken apart: its characters, and how each of them is to look.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"

namespace engine {

// Lengths in font units; nothing is what the text as a whole has.
struct CharacterStyle {
  float size = 0;       // 0: the text's own
  base::Colour colour;  // when `hasColour`; its opacity counts besides the text's own
  bool hasColour = false;
  bool isBold = false;
  float advance = 0;  // fixed width of every character
  bool isAdvanceInEms = false;
  float extraAdvance = 0;
  float raise = 0;
  float lineHeight = 0;  // to the next baseline; 0: the font's
  bool isLineHeightInParts = false;
  friend bool operator==(const CharacterStyle&, const CharacterStyle&) = default;
};

struct TaggedText {
  struct Gap {
    std::size_t before = 0;  // the index of a character
    float width = 0;
  };
  std::u32string characters;
  std::vector<std::uint16_t> styleOf;  // for each character, an index into the styles
  std::vector<CharacterStyle> styles;
  std::vector<Gap> gaps;

  void Read(std::string_view text);  // keeps its memory from one text to the next
};

}  // namespace engine
