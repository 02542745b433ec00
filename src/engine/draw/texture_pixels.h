// Converts pixels to the form that textures need, and decodes large PNG files on other threads.
#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "base/files.h"

namespace engine {

struct TexturePixels {
  // The colours are multiplied by alpha. Empty once the pixels have been uploaded to the driver.
  std::vector<std::uint8_t> rgba;
  // Whether each pixel is at least half opaque. Empty if the whole picture is opaque.
  std::vector<bool> isMostlyOpaque;
  float reduction = 1;  // see picture_reduction.h
};

// Multiplies the colours by alpha.
TexturePixels PreparePixels(std::vector<std::uint8_t> unmultiplied);

// Decodes a plain PNG file (see plain_png.h) on another thread, and reduces the picture. The result contains
// no pixels if the file is damaged. `pixelCount` is the size of the picture.
std::future<TexturePixels> DecodePixels(base::Bytes file, int pixelCount, float reduction);

}  // namespace engine
