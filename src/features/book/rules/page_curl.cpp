#include "features/book/rules/page_curl.h"

#include <numbers>

namespace book {

using base::Vec2;

namespace {
constexpr float DegreesPerRadian = 180 / std::numbers::pi_v<float>;
constexpr float NoDistance = 0.01f;

Vec2 KeepWithin(Vec2 point, Vec2 middle, float radius) {
  const float distance = (point - middle).Length();
  return distance <= radius ? point : middle + (point - middle) * (radius / distance);
}
}  // namespace

Vec2 PageCurl::StartOf(FlipMode mode) const {
  return mode == FlipMode::RightToLeft ? EdgeBottomRight() : EdgeBottomLeft();
}

Vec2 PageCurl::EndOf(FlipMode mode) const {
  return mode == FlipMode::RightToLeft ? EdgeBottomLeft() : EdgeBottomRight();
}

Vec2 PageCurl::Reach(Vec2 followPoint) const {
  const Vec2 nearSpineBottom = KeepWithin(followPoint, {0, -_half.y}, _half.x);
  return KeepWithin(nearSpineBottom, {0, _half.y}, PageSize().Length());
}

// Calculates the fold of a right page. For a left page, the result is mirrored.
Fold PageCurl::FoldAt(Vec2 followPoint, FlipMode mode) const {
  const float side = mode == FlipMode::RightToLeft ? 1 : -1;
  const Vec2 corner = Reach({followPoint.x * side, followPoint.y});
  const Vec2 rest = EdgeBottomRight();
  const Vec2 toRest = rest - corner;
  if (toRest.x < NoDistance) return {StartOf(mode), StartOf(mode)};

  const Vec2 middle = base::Lerp(corner, rest, 0.5f);
  const float tilt = std::atan2(toRest.y, toRest.x);
  const float foot = std::max(0.0f, middle.x + (middle.y - rest.y) * std::tan(tilt));
  const float angle = side * tilt * DegreesPerRadian;
  return {{corner.x * side, corner.y}, {foot * side, rest.y}, angle, 2 * angle};
}

Vec2 PageCurl::PathAt(float x) const {
  const float rise = _half.y / 2;
  return {x, rise - _half.y - rise * x * x / (_half.x * _half.x)};
}

}  // namespace book
