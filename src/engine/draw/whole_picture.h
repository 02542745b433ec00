// A picture of all of a texture.
#pragma once

#include "engine/draw/picture.h"

namespace engine {

// None without a texture.
inline std::unique_ptr<Picture> WholePicture(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100) {
  if (!texture) return nullptr;
  auto picture = std::make_unique<Picture>(std::move(texture));
  picture->pixelsPerUnit = pixelsPerUnit;
  return picture;
}

}  // namespace engine
