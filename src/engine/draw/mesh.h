// The geometry of a graphic: vertices and triangles in the local units of its node, a shape that is cut out
// of them, and strokes.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"

namespace engine {

using base::Colour;

struct Vertex {
  base::Vec2 position;                // in local units of the node
  base::Vec2 texture;                 // from 0 to 1, origin at the top left; for glyphs, see GlyphPages::Add
  std::uint32_t colour = 0xFFFFFFFF;  // RGBA, red in the lowest byte
  float weight = 0;  // for glyphs: how far the outline moves outwards, as a fraction of the em
};

// A rectangle with round corners. Its edges are smooth at every size and angle, and it needs no picture.
struct Shape {
  base::Rect rect;
  std::array<float, 4> radii{};  // bottom left, top left, top right, bottom right
  float line = 0;                // if above 0, only an outline of this width is drawn, inside the edge
  float blur = 0;                // a soft edge, half of it outside, like the blur of a shadow in CSS
};

// A straight line. Its width is in world units and doesn't depend on the scale of the node.
struct Stroke {
  base::Vec2 from;
  base::Vec2 to;
  float width = 0;
  std::uint32_t colourFrom = 0xFFFFFFFF;
  std::uint32_t colourTo = 0xFFFFFFFF;
};

class Mesh {
 public:
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> triangles;
  std::vector<Stroke> strokes;
  std::optional<Shape> shape;
  bool isCrisp = false;     // aligns the edges of the shape with whole pixels of the device
  bool hasGlyphs = false;   // the texture coordinates refer to the glyph pages of the fonts
  bool isMirrored = false;  // the text is mirrored in itself, so that it can be read on a mirrored node
  // The baseline of the first line of text. Small text is sharpest if the baseline lies between two rows of
  // pixels.
  float baseline = 0;
  float emSize = 0;

  // Removes the vertices, triangles and strokes, but not the shape. So the vertices that are added next get
  // the same round corners.
  void Clear();
  void AddQuad(const base::Rect& place, const base::Rect& texture, Colour colour);
  // The order of the corners is bottom left, top left, top right, bottom right.
  void AddQuad(const std::array<Vertex, 4>& corners);
};

}  // namespace engine
