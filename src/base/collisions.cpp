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
  const Vec2 distanceRightOrUp = obstacle.Min() - box.Max();
  const Vec2 distanceLeftOrDown = obstacle.Max() - box.Min();
  const bool hitsOnRight = movesIn({1, 0}) && step.x >= distanceRightOrUp.x;
  const bool hitsOnLeft = movesIn({-1, 0}) && step.x <= distanceLeftOrDown.x;
  const bool hitsAbove = movesIn({0, 1}) && step.y >= distanceRightOrUp.y;
  const bool hitsBelow = movesIn({0, -1}) && step.y <= distanceLeftOrDown.y;
  if (hitsOnRight) return {distanceRightOrUp.x - GapBeforeObstacle, 0};
  if (hitsOnLeft) return {distanceLeftOrDown.x + GapBeforeObstacle, 0};
  if (hitsAbove) return {0, distanceRightOrUp.y - GapBeforeObstacle};
  if (hitsBelow) return {0, distanceLeftOrDown.y + GapBeforeObstacle};
  return {};  // hits nothing
}

}  // namespace base
