// What a graphic is made of: vertices and triangles in the local units of its node, the shape that is cut out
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
  base::Vec2 position;                // local units of the node
  base::Vec2 texture;                 // 0..1, origin at the top left
  std::uint32_t colour = 0xFFFFFFFF;  // RGBA, red lowest
  float weight = 0;  // of glyphs: how much their outline moves outwards, as a fraction of the em
};

// A rectangle with round corners, cut out smoothly at every size and angle. It takes no picture.
struct Shape {
  base::Rect rect;
  std::array<float, 4> radii{};  // bottom left, top left, top right, bottom right
  float line = 0;                // only a line of that width along the inside of the edge
  float blur = 0;                // a soft edge, half of it outside, as the blur of a shadow in a style sheet
};

// A straight line whose width is in world units, whatever the scale of the node.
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
  bool isCrisp = false;     // the shape's rectangle is put on whole device pixels
  bool hasGlyphs = false;   // the texture coordinates are those of a font
  bool isMirrored = false;  // glyphs are, for a node that turns them back
  float baseline = 0;       // of their first line; small ones are sharpest when it stands between two pixels
  float emSize = 0;

  void Clear();  // also the strokes; the shape stays, so that what is put in instead has the same corners
  void AddQuad(const base::Rect& place, const base::Rect& texture, Colour colour);
  // Bottom left, top left, top right, bottom right.
  void AddQuad(const std::array<Vertex, 4>& corners);
};

}  // namespace engine
