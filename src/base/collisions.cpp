/*
 * Compares points and rectangles on the x and y axes with stateless functions. A caller can
 * shorten a step with AllowableDistanceXY so that a box stops in front of an obstacle.
 */
#include "base/collisions.h"

namespace base {

bool EqualsXY(Vec2 point, Vec2 target, float epsilon) {
  return std::abs(point.x - target.x) < epsilon && std::abs(point.y - target.y) < epsilon;
}

bool IntersectsXY(const Rect& first, const Rect& second, Vec2 shiftOfSecond) {
  const Vec2 low = second.Min() + shiftOfSecond;
  const Vec2 high = second.Max() + shiftOfSecond;
  return first.x <= high.x && low.x <= first.Max().x && first.y <= high.y && low.y <= first.Max().y;
}

Vec2 AllowableDistanceXY(const Rect& obstacle, const Rect& box, Vec2 step, Vec2 direction) {
  constexpr float GapBeforeObstacle = 0.0085f;
  const auto movesIn = [direction](Vec2 unit) { return (direction - unit).Length() < 0.00001f; };
  // Distances to the left and down are negative.
  const float distanceRight = obstacle.x - box.Max().x, distanceLeft = obstacle.Max().x - box.x;
  const float distanceUp = obstacle.y - box.Max().y, distanceDown = obstacle.Max().y - box.y;
  // If the box ends at 2, the obstacle starts at 3 and the step is 1.5, the distance is 1 and the
  // result 0.9915. A box that is already closer than the gap gets a small movement backwards.
  if (movesIn({1, 0}) && step.x >= distanceRight) return {distanceRight - GapBeforeObstacle, 0};
  if (movesIn({-1, 0}) && step.x <= distanceLeft) return {distanceLeft + GapBeforeObstacle, 0};
  if (movesIn({0, 1}) && step.y >= distanceUp) return {0, distanceUp - GapBeforeObstacle};
  if (movesIn({0, -1}) && step.y <= distanceDown) return {0, distanceDown + GapBeforeObstacle};
  return {};  // hits nothing
}

}  // namespace base
