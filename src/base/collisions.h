// Collision checks for points and rectangles.
#pragma once

#include "base/geometry.h"

namespace base {

// Returns true if the points' x coordinates differ by less than `epsilon`, and their y coordinates do, too.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Returns true if the rectangles overlap or touch once `second` has been moved by `shiftOfSecond`.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// If `step` takes `box` as far as the near edge of `obstacle`, returns the shorter movement that stops just
// before this edge. Otherwise, returns zero. `direction` must be (1, 0), (−1, 0), (0, 1) or (0, −1). Only
// coordinates along `direction` are compared, so the box stops even if it would pass beside the obstacle.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
