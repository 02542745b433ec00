// Divides large rectangles into parts. Most parts aren't near an edge of the rectangle or of a mask, so they
// can be drawn with a simpler shader. Transparent parts of pictures are left out.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/clipping.h"
#include "engine/draw/gpu_vertex.h"

namespace engine {

class Texture;

// The corners of an upright rectangle: bottom left, top left, top right and bottom right, or the same
// mirrored.
using Quad = std::array<GpuVertex, 4>;

// Returns the rectangle that consists of two triangles. Returns std::nullopt if they don't form an upright
// rectangle, or if its colours can't be calculated for each part.
std::optional<Quad> FindQuad(std::span<const GpuVertex> vertices, std::span<const std::uint32_t, 6> indices);

base::Bounds GetBounds(const Quad& quad);

struct QuadPart {
  Quad quad;
  bool isFilled = false;  // whether the shape of the rectangle covers the whole part
};

class QuadParts {
 public:
  // Returns the visible parts of `quad`. They are valid until the next call. `texture` is null if the
  // rectangle shows no picture.
  std::span<const QuadPart> Divide(const Quad& quad, const ClipArea& area, const Texture* texture);

 private:
  void CutInside(const ClipShape& shape);
  void CutOutside(const ClipShape& shape);

  std::vector<float> _columns;  // the x coordinates of the cuts
  std::vector<float> _rows;     // the y coordinates of the cuts
  std::vector<QuadPart> _parts;
};

}  // namespace engine
