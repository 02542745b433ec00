// Collision checks for points and rectangles.
#pragma once

#include "base/geometry.h"

namespace base {

// Returns true if both the x and the y coordinates of the points differ by less than `epsilon`.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Returns true if the rectangles overlap or touch once `second` has been moved by `shiftOfSecond`.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// If `box` would hit `obstacle` when it is moved by `step`, returns the movement that stops just before the
// obstacle. Otherwise, returns zero. `direction` must be (1, 0), (−1, 0), (0, 1) or (0, −1), and the obstacle
// must lie in this direction. Coordinates on the other axis are ignored, so the box also stops for obstacles
// that it would miss.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
