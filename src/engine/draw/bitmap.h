// Pixels in memory, and the files that they come from and go to.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

struct Bitmap {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> rgba;  // top row first, colours not multiplied by their opacity

  static constexpr int LongestSide = 8192;  // a file that claims more is refused before memory is taken
};

// PNG or JPEG; none when it is damaged, cut off or too large.
std::optional<Bitmap> DecodeBitmap(std::span<const std::uint8_t> file);
std::vector<std::uint8_t> EncodePng(const Bitmap& bitmap);

}  // namespace engine
