// A colour. Its components normally range from 0 to 1, but an animation that overshoots can leave this range.
// They are clamped when the colour is converted to bytes.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace base {

struct Colour {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  static constexpr Colour White() { return {1, 1, 1, 1}; }
  static constexpr Colour Clear() { return {0, 0, 0, 0}; }
  static constexpr Colour FromRgb(std::uint32_t rgb) {
    return {static_cast<float>(rgb >> 16) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, 1};
  }
  // Accepts "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a name such as "red".
  static std::optional<Colour> Parse(std::string_view text);

  Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  std::string ToHex() const;      // "#RRGGBBAA"
  std::uint32_t ToRgba8() const;  // red in the lowest byte

  friend Colour operator*(Colour x, Colour y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  friend bool operator==(const Colour&, const Colour&) = default;
};

inline Colour Lerp(Colour x, Colour y, float t) {
  return {x.r + (y.r - x.r) * t, x.g + (y.g - x.g) * t, x.b + (y.b - x.b) * t, x.a + (y.a - x.a) * t};
}

}  // namespace base
