/*
 * Describes a picture as a pixel rectangle within a texture that it co-owns.
 */
#include "engine/draw/picture.h"

#include "engine/draw/texture.h"

namespace engine {

Picture::Picture(std::shared_ptr<Texture> texture, base::Rect pixels)
    : _texture(std::move(texture)), _pixels(pixels) {}

// Reads the size through _texture, because the parameter has already been moved from.
Picture::Picture(std::shared_ptr<Texture> texture, float scale)
    : pixelsPerUnit(scale),
      _texture(std::move(texture)),
      _pixels{0, 0, static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())} {}

base::Rect Picture::TextureRegion() const {
  const auto width = static_cast<float>(_texture->Width());
  const auto height = static_cast<float>(_texture->Height());
  // In a texture 256 pixels wide, x = 128 and width = 64 become 0.5 and 0.25.
  return {_pixels.x / width, _pixels.y / height, _pixels.width / width, _pixels.height / height};
}

}  // namespace engine
