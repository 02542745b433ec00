// The format in which the build stores a font: the font itself, and the distance fields of the characters
// that the game's texts use. All numbers are little-endian. The file starts with "FIELDS1\0", the size of the
// font, the number of fields and the font. Then it has an entry for each field: the glyph, left, bottom,
// width, height and where its texels begin. The texels of all fields are at the end.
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

// The result refers to parts of `file`. A normal font file gives a font without fields, and a damaged file an
// empty result.
BakedFont ReadBakedFont(std::span<const std::uint8_t> file);

}  // namespace engine
