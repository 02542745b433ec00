// A vertex in the format that the shaders read.
#pragma once

#include <array>
#include <cstdint>

#include "base/geometry.h"

namespace engine {

struct GpuVertex {
  base::Vec2 position;  // pixels of the target, with the origin at the bottom left
  base::Vec2 texturePosition;
  std::uint32_t colour = 0;
  base::Vec2 offsetFromCentre;  // relative to the centre of the shape, in pixels
  base::Vec2 halfSize;          // half the size of the shape, in pixels
  std::array<float, 4> radii{};
  float outlineWidth = 0;  // width of an outline, in pixels
  // For a shape, the width of its soft edge in pixels. For a glyph, how far its outline is moved outwards, in
  // texels.
  float edgeWidth = 1;
};

constexpr float FilledOutlineWidth = 1e5f;  // width of an outline that fills the whole shape
constexpr float UnlimitedHalfSize = 1e4f;   // half the size of a shape so large that it cuts nothing off

}  // namespace engine
