// Calculates how a page folds when its lower outer corner is moved to a point. The origin is the centre of
// the open book, and the y axis points up.
#pragma once

#include "base/geometry.h"

namespace book {

enum class FlipMode { RightToLeft = 0, LeftToRight = 1 };  // turn forward, turn back

struct Fold {
  base::Vec2 Corner;
  base::Vec2 BottomPoint;  // where the fold meets the lower edge
  float Angle = 0;         // from the vertical, in degrees, counter-clockwise
  // Rotation of the folded part around the corner, in degrees. At the end of the turn, it is 0.
  float FlapAngle = 0;
};

class PageCurl {
 public:
  explicit PageCurl(base::Vec2 spread = {}) : _halfSize(spread / 2) {}

  base::Vec2 PageSize() const { return {_halfSize.x, 2 * _halfSize.y}; }
  base::Vec2 EdgeBottomRight() const { return {_halfSize.x, -_halfSize.y}; }
  base::Vec2 EdgeBottomLeft() const { return -_halfSize; }
  base::Vec2 GetStartCorner(FlipMode mode) const;
  base::Vec2 GetEndCorner(FlipMode mode) const;

  Fold CalculateFold(base::Vec2 followPoint, FlipMode mode) const;
  // Returns a point on the path that the corner follows when a page turns by itself: an arc from one lower
  // corner of the book to the other.
  base::Vec2 GetCornerPathPoint(float x) const;

 private:
  base::Vec2 LimitCorner(base::Vec2 followPoint) const;

  base::Vec2 _halfSize;
};

}  // namespace book
