// Where the glyphs of a text that is laid out stand, and their quads.
#pragma once

#include <span>

#include "engine/draw/mesh.h"
#include "engine/text/text.h"
#include "engine/text/text_layout.h"

namespace engine {

struct TextPlace {
  base::Rect space;  // in the node's units, without the margins
  float unit = 1;    // a font unit in them
  LineSettings settings;
  AlignX alignX = AlignX::Left;
  AlignY alignY = AlignY::Top;
  Colour colour;
  bool isBold = false;
  float weight = 0;         // of the material
  bool isMirrored = false;  // by its node or one above it: the glyphs are turned back
};

void BuildTextMesh(Mesh& mesh, const TextLayout& text, std::span<const LaidLine> lines, const Font& font,
                   const TextPlace& place);

}  // namespace engine
