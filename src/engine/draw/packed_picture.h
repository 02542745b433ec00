// A picture in compressed blocks, which the graphics device shows without anybody unpacking them.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Every device knows the ETC forms; which of the others it knows is found out by trying.
enum class TextureFormat {
  PvrtcRgb2,
  PvrtcRgba2,
  PvrtcRgb4,
  PvrtcRgba4,
  Etc1,
  Dxt1,
  Dxt5,
  Bc4,
  Bc5,
  Bc7,
  Yuy2,
  Etc2Rgb,
  Etc2Rgba,
  Etc2RgbA1,
  Astc4x4,
  Astc5x5,
  Astc6x6,
  Astc8x8,
  Astc10x10,
  Astc12x12
};

struct PackedPicture {
  TextureFormat format = TextureFormat::Etc1;
  int width = 0;
  int height = 0;
  bool isPreMultiplied = false;                       // the colours already by their opacity
  std::vector<std::span<const std::uint8_t>> levels;  // the largest first, each half of the one before
};

}  // namespace engine
