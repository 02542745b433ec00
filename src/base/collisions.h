// Compares the positions of points and rectangles, for example to find out whether they overlap.
#pragma once

#include "base/geometry.h"

namespace base {

// Returns whether both coordinates differ by less than `epsilon`.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Rectangles whose edges only touch also intersect.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// Returns the movement that stops `box` just before `obstacle`, if `step` would take it that far. Otherwise
// returns zero. `direction` must be one of the four unit vectors. Only positions along this direction are
// compared, so the box also stops if it would pass beside the obstacle.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
