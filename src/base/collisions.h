// Points and upright boxes that come close to each other.
#pragma once

#include "base/geometry.h"

namespace base {

// Both coordinates differ by less than `epsilon`.
bool EqualsXY(Vec2 point, Vec2 target, float epsilon);

// Touching edges count.
bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond = {});

// The shift that brings a box to a stop just before an obstacle which it would reach by `step`. Zero when it
// wouldn't, and for a `direction` that is not one of the four unit vectors.
Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction);

}  // namespace base
