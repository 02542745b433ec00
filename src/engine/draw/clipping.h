// Masks as the drawing needs them. Upright rectangles become a scissor box of whole pixels. Everything else
// is a shape that the shaders measure, so its edge is smooth at any angle.
#pragma once

#include <span>
#include <vector>

#include "base/geometry.h"
#include "engine/draw/draw_order.h"

namespace engine {

class Picture;

struct ClipShape {
  base::Affine toShape;  // from pixels to the shape's own frame: origin in its middle, still in pixels
  base::Vec2 half;       // of its size
  float radius = 0;
  bool isInverted = false;
  const Picture* picture = nullptr;
};

struct ClipArea {
  base::Vec2 low;  // the scissor box
  base::Vec2 high;
  std::vector<ClipShape> shapes;
  bool IsEmpty() const { return high.x <= low.x || high.y <= low.y; }
};

class Clipping {
 public:
  static constexpr std::size_t MostShapes = 8;
  static constexpr std::size_t MostPictures = 2;

  void Begin(const base::Affine& worldToPixels, base::Vec2 size, std::span<const Clip> clips);
  // Number 0 is the whole target. `clip` is an index into the list given above, or −1.
  int AreaOf(int clip) const { return clip + 1; }
  const ClipArea& operator[](int area) const { return _areas[static_cast<std::size_t>(area)]; }

 private:
  void Cut(ClipArea& area, const Mask& mask) const;

  base::Affine _worldToPixels;
  std::vector<ClipArea> _areas;
};

}  // namespace engine
