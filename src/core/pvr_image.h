// Textures in the PVR container, version 3, as some downloaded pictures come. The file is checked against
// what it says of itself before anything of it is believed.
//
//   if (const auto image = PVRImage::Read(bytes)) Show(image->width, image->height, image->textureData);
//
// Compressed blocks stay as they are; what cannot be shown is "no picture" to whoever asked.
#pragma once

#include "base/files.h"

namespace core {

// The compressed forms that textures may have.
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

struct PVRImage {
  static constexpr std::uint32_t LongestSide = 8192;

  // None with the reason in `failure`. The image refers to the bytes, which must outlive it.
  static std::optional<PVRImage> Read(std::span<const std::uint8_t> file, std::string* failure = nullptr);

  TextureFormat format = TextureFormat::Etc1;
  int width = 0;
  int height = 0;
  int mipMapCount = 1;
  bool isLinear = false;         // else sRGB
  bool isPreMultiplied = false;  // the colours already by their opacity
  std::span<const std::uint8_t> metaData;
  std::span<const std::uint8_t> textureData;  // the largest level first
};

}  // namespace core
