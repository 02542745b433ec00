/*
 * Treats a page as a sheet that folds along a straight line. The point to follow is first limited
 * to where the page's corner can reach, and the fold is then the line halfway between that corner
 * and its resting place.
 */
#include "features/book/rules/page_curl.h"

#include <numbers>

namespace book {

using base::Vec2;

namespace {
constexpr float DegreesPerRadian = 180 / std::numbers::pi_v<float>;
constexpr float MinFoldDistance = 0.01f;

Vec2 ClampToCircle(Vec2 point, Vec2 centre, float radius) {
  const float distance = (point - centre).Length();
  // A distance of 0 never reaches the division, because it is within the radius.
  return distance <= radius ? point : centre + (point - centre) * (radius / distance);
}
}  // namespace

Vec2 PageCurl::GetStartCorner(FlipMode mode) const {
  return mode == FlipMode::RightToLeft ? EdgeBottomRight() : EdgeBottomLeft();
}

Vec2 PageCurl::GetEndCorner(FlipMode mode) const {
  return mode == FlipMode::RightToLeft ? EdgeBottomLeft() : EdgeBottomRight();
}

Vec2 PageCurl::LimitCorner(Vec2 followPoint) const {
  // Paper doesn't stretch: the corner stays within a page width of the spine's lower end and,
  // below, within a page diagonal of its upper end.
  const Vec2 nearSpineBottom = ClampToCircle(followPoint, {0, -_halfSize.y}, _halfSize.x);
  return ClampToCircle(nearSpineBottom, {0, _halfSize.y}, PageSize().Length());
}

// The calculation is for a right page. For a left page, `direction` mirrors the input and the result.
Fold PageCurl::CalculateFold(Vec2 followPoint, FlipMode mode) const {
  const float direction = mode == FlipMode::RightToLeft ? 1 : -1;
  const Vec2 corner = LimitCorner({followPoint.x * direction, followPoint.y});
  const Vec2 restingCorner = EdgeBottomRight();
  const Vec2 offsetToRest = restingCorner - corner;
  // Close to rest, the tangent below could become huge, so the page is treated as flat.
  const bool isResting = offsetToRest.x < MinFoldDistance;
  if (isResting) return {.Corner = GetStartCorner(mode), .BottomPoint = GetStartCorner(mode)};

  const Vec2 middle = base::Lerp(corner, restingCorner, 0.5f);
  const float tilt = std::atan2(offsetToRest.y, offsetToRest.x);
  // With a page 4 wide and 6 high, the corner rests at (4, -3). Moved to (2, -1), it gives the
  // middle (3, -2), a tilt of -45 degrees and bottomX = 3 + 1 * -1 = 2.
  const float bottomX = std::max(0.0f, middle.x + (middle.y - restingCorner.y) * std::tan(tilt));
  const float angle = direction * tilt * DegreesPerRadian;
  return {.Corner = {corner.x * direction, corner.y},
          .BottomPoint = {bottomX * direction, restingCorner.y},
          .Angle = angle,
          .FlapAngle = 2 * angle};
}

Vec2 PageCurl::GetCornerPathPoint(float x) const {
  const float peakHeight = _halfSize.y / 2;
  // A parabola that is at the lower edge for both corners and a quarter of the page height above
  // it at the spine.
  return {x, peakHeight - _halfSize.y - peakHeight * x * x / (_halfSize.x * _halfSize.x)};
}

}  // namespace book
