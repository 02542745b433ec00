// Points, rectangles, insets, 2D transforms and timing curves. The y axis points up.
#pragma once

#include <algorithm>
#include <cmath>

namespace base {

struct Vec2 {
  float x = 0;
  float y = 0;

  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
  friend Vec2 operator/(Vec2 a, Vec2 b) { return {a.x / b.x, a.y / b.y}; }
  friend Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  Vec2& operator*=(float k) { return *this = *this * k; }
  friend bool operator==(Vec2 a, Vec2 b) = default;

  float Length() const { return std::sqrt(x * x + y * y); }
};

inline Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return a + (b - a) * t;
}
inline float Lerp(float a, float b, float t) {
  return a + (b - a) * t;
}

// A rectangle whose lower left corner is (x, y).
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static Rect FromCorners(Vec2 a, Vec2 b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
  }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // Points on the edges count as inside.
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
  friend bool operator==(const Rect&, const Rect&) = default;
};

// The smallest rectangle around all points added so far. Before any point is added, `low` is greater than
// `high`.
struct Bounds {
  Vec2 low{1e9f, 1e9f};
  Vec2 high{-1e9f, -1e9f};

  void Add(Vec2 point) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  // Returns true if the two rectangles overlap. Touching edges don't count.
  bool Overlaps(const Bounds& other) const {
    return low.x < other.high.x && high.x > other.low.x && low.y < other.high.y && high.y > other.low.y;
  }
};

struct Insets {
  float left = 0;
  float right = 0;
  float top = 0;
  float bottom = 0;
  friend bool operator==(const Insets&, const Insets&) = default;
};

// A 2D transform, which can move, rotate, scale and mirror. It maps a point p to
//   (a·x + c·y + tx, b·x + d·y + ty).
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  static Affine FromPlacement(Vec2 position, float degrees, Vec2 scale);
  Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  Vec2 ApplyVector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
  // Returns a transform that applies `inner` first and then this one.
  Affine operator*(const Affine& inner) const;
  // Returns the inverse transform. If there is none because the scale is 0, the result maps every point to
  // the origin.
  Affine Inverse() const;
  float Determinant() const { return a * d - b * c; }
  // Returns the scale along both axes. It is never negative, even if the transform mirrors.
  Vec2 Scale() const { return {std::hypot(a, b), std::hypot(c, d)}; }
  friend bool operator==(const Affine&, const Affine&) = default;
};

// A timing curve for animations: a cubic Bézier curve from (0, 0) to (1, 1) with two control points. At()
// returns the curve's y at x = `time`. The result is 0 before the start and 1 after the end. In between, it
// may leave the range 0..1.
struct Curve {
  float x1 = 0, y1 = 0, x2 = 1, y2 = 1;
  float At(float time) const;
  friend bool operator==(const Curve&, const Curve&) = default;
};

// These functions round to the nearest integer. Halves are rounded to the nearest even integer.
int RoundToInt(double value);
long long RoundToInt64(double value);

}  // namespace base
