// The format in which the build stores a font together with distance fields (see font.h) for all characters
// in the game's text. All numbers are little-endian. A file contains:
//
//   "FIELDS1\0"
//   the size of the font and the number of fields (32 bits each)
//   the font
//   for each field: the glyph (32 bits), left, bottom, width and height (16 bits each), and the position of
//   its texels (32 bits)
//   the texels of all fields
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/text/distance_field.h"

namespace engine {

struct BakedGlyph {
  DistanceField distanceField;  // without its texels
  std::span<const std::uint8_t> texels;
};

struct BakedFont {
  std::span<const std::uint8_t> font;
  std::unordered_map<std::uint32_t, BakedGlyph> glyphs;
};

// Reads the parts of a font file without copying them, so `file` must outlive the result. For a normal font
// file, `glyphs` is empty. If the distance fields are damaged, `font` is empty, too.
BakedFont ReadBakedFont(std::span<const std::uint8_t> file);

// Creates a font file that also contains the distance fields of `characters`, including the glyph variants
// that shaping can choose for them. `face` is the index of the font in a font collection. If the font file is
// large, only these characters are kept. Returns std::nullopt if the font is damaged.
std::optional<std::vector<std::uint8_t>> BakeFont(std::span<const std::uint8_t> fontFile, int face,
                                                  std::u32string_view characters);

}  // namespace engine
