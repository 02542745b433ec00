// Collision checks for points and rectangles.
#pragma once

#include "base/geometry.h"

namespace base {

// Returns whether both coordinates differ by less than `epsilon`.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Returns whether the rectangles overlap or touch.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// Returns the movement that stops `box` just before `obstacle`, or zero if `step` doesn't take the box that
// far. `direction` must be one of the four unit vectors. Only positions along this direction are compared, so
// the box stops even if it would pass beside the obstacle.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
