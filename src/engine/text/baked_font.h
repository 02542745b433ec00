// The file that a font is packed as: the font itself and the distance fields of the characters that the texts
// use. Little-endian: "FIELDS1\0", size of the font, number of fields, the font; for each field its glyph,
// left, bottom, width, height and where its texels begin; then all texels.
#pragma once

#include <cstdint>
#include <span>
#include <unordered_map>

#include "engine/text/distance_field.h"

namespace engine {

struct BakedField {
  DistanceField field;  // without texels
  std::span<const std::uint8_t> texels;
};

struct BakedFont {
  std::span<const std::uint8_t> font;
  std::unordered_map<std::uint32_t, BakedField> fields;
};

// All parts lie in `file`. A plain font file is a font without fields; of a damaged one nothing is left.
BakedFont ReadBakedFont(std::span<const std::uint8_t> file);

}  // namespace engine
