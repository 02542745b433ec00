// Textures, and pictures that show a region of a texture.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Renderer;

class Texture : public base::Tracked {
 public:
  enum class Filter { Smooth, Hard };
  virtual ~Texture() = default;
  virtual int Width() const = 0;
  virtual int Height() const = 0;
  // Returns 1 if the pixel is at least half opaque, and 0 otherwise or outside the texture. The origin is at
  // the top left.
  virtual float AlphaAt(int x, int y) const = 0;
};

// A region of a texture, together with settings for showing it.
class Picture : public base::Tracked {
 public:
  Picture(std::shared_ptr<Texture> texture, base::Rect pixels)
      : _texture(std::move(texture)), _pixels(pixels) {}
  // Creates a picture of the whole texture.
  explicit Picture(std::shared_ptr<Texture> texture)
      : _texture(std::move(texture)),
        _pixels{0, 0, static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())} {}

  Texture& GetTexture() const { return *_texture; }
  const base::Rect& Pixels() const { return _pixels; }  // origin at the top left of the texture

  // Returns the region in fractions of the texture's size, with the origin at the top left.
  base::Rect TextureRegion() const {
    const auto width = static_cast<float>(_texture->Width());
    const auto height = static_cast<float>(_texture->Height());
    return {_pixels.x / width, _pixels.y / height, _pixels.width / width, _pixels.height / height};
  }

  base::Insets border;  // in pixels; sliced images don't stretch the corners inside it
  base::Vec2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
  // The size in canvas units. The size in world units is a hundredth of it.
  base::Vec2 NativeSize() const { return _pixels.Size() * (100 / pixelsPerUnit); }

 private:
  std::shared_ptr<Texture> _texture;
  base::Rect _pixels;
};

}  // namespace engine
