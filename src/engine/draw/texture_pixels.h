// Converts pixels to the form that textures need, and decodes large PNG files on other threads.
#pragma once

#include <cstdint>
#include <future>
#include <vector>

#include "base/files.h"
#include "base/geometry.h"
#include "engine/draw/bitmap.h"

namespace engine {

struct TexturePixels {
  // The picture, followed by its mipmaps if it has any. Each mipmap is half as wide and high as the one
  // before. The colours are multiplied by alpha. Empty once the pixels have been uploaded to the driver.
  std::vector<Bitmap> levels;
  // Whether each pixel is at least half opaque. Empty if the whole picture is opaque.
  std::vector<bool> isMostlyOpaque;
  bool isOpaque = false;  // whether all pixels are opaque
  // The parts that aren't transparent (see visible_parts.h). Empty if they aren't known.
  std::vector<base::Rect> visibleParts;
  float reduction = 1;  // see picture_reduction.h
};

// Multiplies the colours by alpha. The result has no mipmaps yet.
TexturePixels PreparePixels(Bitmap unmultiplied);
// Adds smaller versions of the picture, down to a single row or column. The driver could calculate them, too,
// but software renderers first compile shaders for it, which took half of the time of the first frame.
void AddMipmaps(TexturePixels& pixels);

// Decodes a plain PNG file (see plain_png.h) on another thread, reduces the picture and adds its mipmaps. The
// result contains no pixels if the file is damaged. `pixelCount` is the size of the picture.
std::future<TexturePixels> DecodePixels(base::Bytes file, int pixelCount, float reduction);

}  // namespace engine
