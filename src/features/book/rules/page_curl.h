// Where a page folds when its lower outer corner is carried somewhere. Paper doesn't stretch, so the corner
// stays within reach of both ends of the spine, and the fold runs half-way between it and its place of rest.
// Points are seen from the middle of the open book; y points up.
#pragma once

#include "base/geometry.h"

namespace book {

enum class FlipMode { RightToLeft = 0, LeftToRight = 1 };  // forward, back

struct Fold {
  base::Vec2 Corner;
  base::Vec2 Foot;  // where the fold meets the lower edge
  float Angle = 0;  // by which it leans from upright; degrees, counter-clockwise
  float FlapAngle =
      0;  // by which the folded part is turned around the corner, from how it will lie at the end
};

class PageCurl {
 public:
  explicit PageCurl(base::Vec2 spread = {}) : _half(spread / 2) {}

  base::Vec2 PageSize() const { return {_half.x, 2 * _half.y}; }
  base::Vec2 EdgeBottomRight() const { return {_half.x, -_half.y}; }
  base::Vec2 EdgeBottomLeft() const { return -_half; }
  base::Vec2 StartOf(FlipMode mode) const;
  base::Vec2 EndOf(FlipMode mode) const;

  Fold FoldAt(base::Vec2 followPoint, FlipMode mode) const;
  // The way of a page that turns by itself: from one lower corner to the other, a quarter up at the spine.
  base::Vec2 PathAt(float x) const;

 private:
  base::Vec2 Reach(base::Vec2 followPoint) const;

  base::Vec2 _half;
};

}  // namespace book
