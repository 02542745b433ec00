// Splits text with tags into its characters and their styles.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"

namespace engine {

// Lengths are in font units. Wherever a member isn't set, the character looks like the rest of the text.
struct CharacterStyle {
  float size = 0;       // 0 means the size of the whole text
  base::Colour colour;  // applies only if `hasColour` is true, except for its alpha, which always applies
  bool hasColour = false;
  bool isBold = false;
  float advance = 0;  // if above 0, each character has this width
  bool isAdvanceInEms = false;
  float extraAdvance = 0;
  float verticalOffset = 0;
  float lineHeight = 0;  // distance to the next baseline; 0 means that of the font
  // If true, the normal distance to the next baseline is multiplied by `lineHeight`.
  bool isLineHeightRelative = false;
  friend bool operator==(const CharacterStyle&, const CharacterStyle&) = default;
};

struct TaggedText {
  struct Gap {
    std::size_t before = 0;  // index of the character after the gap
    float width = 0;
  };
  std::u32string characters;
  std::vector<std::uint16_t> styleOf;  // for each character, an index into `styles`
  std::vector<CharacterStyle> styles;
  std::vector<Gap> gaps;

  void Parse(std::string_view text);  // reuses the memory of the previous text
};

}  // namespace engine
