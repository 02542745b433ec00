// Collision checks for points and rectangles.
#pragma once

#include "base/geometry.h"

namespace base {

// Returns whether the points' x coordinates and y coordinates each differ by less than `epsilon`.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Returns whether the rectangles overlap or touch after `second` is moved by `shiftOfSecond`.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// Returns the movement that stops `box` just before the near edge of `obstacle`, or zero if `step` ends
// before this edge. `direction` must be (1, 0), (−1, 0), (0, 1) or (0, −1). Only coordinates along
// `direction` are compared, so the box stops even if it would pass beside the obstacle.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
