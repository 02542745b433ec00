// Creates a picture that shows a whole texture.
#pragma once

#include "engine/draw/picture.h"

namespace engine {

// Returns null if `texture` is null.
inline std::unique_ptr<Picture> WholePicture(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100) {
  if (!texture) return nullptr;
  auto picture = std::make_unique<Picture>(std::move(texture));
  picture->pixelsPerUnit = pixelsPerUnit;
  return picture;
}

}  // namespace engine
