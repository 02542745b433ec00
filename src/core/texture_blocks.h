// Unpacks the 4 × 4 pixels of one compressed block. Pixel (x, y) is element y · 4 + x.
#pragma once

#include <array>
#include <cstdint>

namespace core {

struct Pixel {
  std::uint8_t r = 0, g = 0, b = 0, a = 255;
  friend bool operator==(const Pixel&, const Pixel&) = default;
};
using PixelBlock = std::array<Pixel, 16>;

// ETC1 is the part of ETC2 without its three newer modes. With `hasCutOut`, one of the four shades may be
// transparent.
PixelBlock UnpackEtc2(const std::uint8_t* bytes, bool hasCutOut);
void UnpackEacOpacity(const std::uint8_t* bytes, PixelBlock& block);

PixelBlock UnpackDxt1(const std::uint8_t* bytes, bool mayCutOut);
void UnpackDxt5Opacity(const std::uint8_t* bytes, PixelBlock& block);

}  // namespace core
