// The format in which the build stores a font: the font itself, and the distance fields of the characters
// that the game's texts use. The file starts with "FIELDS1\0", the size of the font, the number of fields and
// the font. Then it has an entry for each field: the glyph, left, bottom, width, height and where its texels
// begin. The texels of all fields are at the end. All numbers are little-endian and have 32 bits, except
// left, bottom, width and height, which have 16.
#pragma once

#include <cstdint>
#include <span>
#include <unordered_map>

#include "engine/text/distance_field.h"

namespace engine {

struct BakedField {
  DistanceField field;  // its own `texels` are empty
  std::span<const std::uint8_t> texels;
};

struct BakedFont {
  std::span<const std::uint8_t> font;
  std::unordered_map<std::uint32_t, BakedField> fields;
};

// The result refers to parts of `file`. For a normal font file, it contains no fields. For a damaged file, it
// is empty.
BakedFont ReadBakedFont(std::span<const std::uint8_t> file);

}  // namespace engine
