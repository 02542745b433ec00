#include "base/geometry.h"

#include <cmath>
#include <limits>
#include <numbers>
#include <optional>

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
  constexpr Affine NotInvertible{0, 0, 0, 0, 0, 0};
  const float determinant = Determinant();
  if (determinant == 0) return NotInvertible;
  Affine inverse{d / determinant, -b / determinant, -c / determinant, a / determinant, 0, 0};
  const Vec2 origin = inverse.ApplyVector({-tx, -ty});
  inverse.tx = origin.x;
  inverse.ty = origin.y;
  return inverse;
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

// These functions find the parameter t at which the curve's x coordinate is `x`. Newton's method usually
// needs only a few steps. It fails if the curve is too flat, for example. Bisection always succeeds.
std::optional<float> FindParameterByNewton(float x1, float x2, float x) {
  float t = x;
  for (int step = 0; step < 8; ++step) {
    const float error = BezierCoordinate(x1, x2, t) - x;
    if (std::abs(error) < 1e-6f) return t;
    const float slope = BezierSlope(x1, x2, t);
    if (std::abs(slope) < 1e-5f) return std::nullopt;
    t = std::clamp(t - error / slope, 0.0f, 1.0f);
  }
  return std::nullopt;
}
float FindParameterByBisection(float x1, float x2, float x) {
  float t = 0;
  float low = 0;
  float high = 1;
  for (int step = 0; step < 24; ++step) {
    t = (low + high) / 2;
    if (BezierCoordinate(x1, x2, t) < x)
      low = t;
    else
      high = t;
  }
  return t;
}
}  // namespace

float Curve::At(float time) const {
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  const std::optional<float> t = FindParameterByNewton(x1, x2, time);
  return BezierCoordinate(y1, y2, t ? *t : FindParameterByBisection(x1, x2, time));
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
