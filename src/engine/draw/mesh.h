// The geometry of a graphic, in its node's local coordinates: vertices and triangles, a shape to which they
// are clipped, and strokes.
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

// A rectangle with rounded corners. It needs no picture, and its edges are smooth at every size and angle.
struct Shape {
  base::Rect rect;
  std::array<float, 4> radii{};  // bottom left, top left, top right, bottom right
  float line = 0;                // if above 0, only an outline of this width is drawn, inside the edge
  // Softens the edge like the blur radius of a CSS shadow. Half of the soft edge lies outside the rectangle.
  float blur = 0;
};

// A straight line. Its width is in world units, so it doesn't depend on the scale of the node.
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
  std::vector<Mesh> below;  // drawn before this mesh; each has a shape of its own
  bool isCrisp = false;     // aligns the edges of the shape with whole pixels of the device
  bool hasGlyphs = false;   // the texture coordinates refer to the glyph pages of the fonts
  bool isMirrored = false;  // mirrors the text, so that it can be read on a mirrored node
  // The position of the text's first baseline. Small text is sharpest if the baseline lies between two rows
  // of pixels.
  float baseline = 0;
  float emSize = 0;

  // Removes the vertices, triangles and strokes, but keeps `shape`. Triangles that are added later are
  // clipped to the same shape.
  void Clear();
  void AddQuad(const base::Rect& rect, const base::Rect& texture, Colour colour);
  // The corners are in the order bottom left, top left, top right, bottom right.
  void AddQuad(const std::array<Vertex, 4>& corners);
};

}  // namespace engine
