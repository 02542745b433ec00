#include "base/geometry.h"

#include <cmath>
#include <limits>
#include <numbers>

namespace base {

Affine Affine::FromPlacement(Vec2 position, float degrees, Vec2 scale) {
  if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
  const float radians = degrees * std::numbers::pi_v<float> / 180;
  const float cosine = std::cos(radians);
  const float sine = std::sin(radians);
  return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

Affine Affine::operator*(const Affine& inner) const {
  const Vec2 xAxis = ApplyVector({inner.a, inner.b});
  const Vec2 yAxis = ApplyVector({inner.c, inner.d});
  const Vec2 origin = Apply({inner.tx, inner.ty});
  return {xAxis.x, xAxis.y, yAxis.x, yAxis.y, origin.x, origin.y};
}

Affine Affine::Inverse() const {
  const float determinant = Determinant();
  if (determinant == 0) return {0, 0, 0, 0, 0, 0};
  Affine result{d / determinant, -b / determinant, -c / determinant, a / determinant, 0, 0};
  const Vec2 origin = result.ApplyVector({-tx, -ty});
  result.tx = origin.x;
  result.ty = origin.y;
  return result;
}

namespace {
// BezierCoordinate() returns one coordinate of a cubic Bézier curve from 0 to 1 at the parameter t.
// BezierSlope() returns the derivative of this coordinate.
float BezierCoordinate(float control1, float control2, float t) {
  const float remaining = 1 - t;
  return 3 * remaining * remaining * t * control1 + 3 * remaining * t * t * control2 + t * t * t;
}
float BezierSlope(float control1, float control2, float t) {
  const float remaining = 1 - t;
  return 3 * remaining * remaining * control1 + 6 * remaining * t * (control2 - control1) +
         3 * t * t * (1 - control2);
}
}  // namespace

float Curve::At(float time) const {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  // Newton's method usually finds the parameter in a few steps. If it doesn't, for example because the curve
  // is too flat, fall back to bisection.
  float t = time;
  for (int i = 0; i < 8; ++i) {
    const float error = BezierCoordinate(x1, x2, t) - time;
    if (std::abs(error) < 1e-6f) return BezierCoordinate(y1, y2, t);
    const float slope = BezierSlope(x1, x2, t);
    if (std::abs(slope) < 1e-5f) break;
    t = std::clamp(t - error / slope, 0.0f, 1.0f);
  }
  float low = 0;
  float high = 1;
  for (int i = 0; i < 24; ++i) {
    t = (low + high) / 2;
    (BezierCoordinate(x1, x2, t) < time ? low : high) = t;
  }
  return BezierCoordinate(y1, y2, t);
}

namespace {
// std::nearbyint uses the processor's rounding mode, which by default rounds halves to the nearest even
// number. The value may come from a file, so clamp it to the range of the integer type.
template <class Whole>
Whole RoundWithinLimits(double value) {
  using Limits = std::numeric_limits<Whole>;
  if (std::isnan(value)) return 0;
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  return static_cast<Whole>(std::nearbyint(value));
}
}  // namespace

int RoundToInt(double value) {
  return RoundWithinLimits<int>(value);
}
long long RoundToInt64(double value) {
  return RoundWithinLimits<long long>(value);
}

}  // namespace base
