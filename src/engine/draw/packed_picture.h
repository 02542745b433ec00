// A picture in a compressed format, usually one that the GPU can read directly.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Every device supports the ETC formats, and the game decodes YUY2 itself. Support for the other formats
// depends on the graphics hardware. To find out, try to create a texture.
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
  bool isPreMultiplied = false;  // the colours are already multiplied by alpha
  // The mipmaps, largest first. Each is half as wide and half as high as the previous one.
  std::vector<std::span<const std::uint8_t>> levels;
};

}  // namespace engine
