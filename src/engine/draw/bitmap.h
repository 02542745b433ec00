// Pixels in memory, and functions to read and write them as picture files.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

struct Bitmap {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> rgba;  // top row first; the colours aren't multiplied by alpha

  static constexpr int MaxSide = 8192;  // a larger picture is rejected before its memory is allocated
};

// Decodes a PNG or JPEG file. Returns std::nullopt if it is damaged, incomplete or too large.
std::optional<Bitmap> DecodeBitmap(std::span<const std::uint8_t> file);
std::vector<std::uint8_t> EncodePng(const Bitmap& bitmap);

}  // namespace engine
