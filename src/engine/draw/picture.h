// Textures and the pictures cut from them.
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
  virtual float AlphaAt(int x, int y) const = 0;  // from the top left; 0 outside
};

// A region of a texture, with what a designer says about it.
class Picture : public base::Tracked {
 public:
  Picture(std::shared_ptr<Texture> texture, base::Rect pixels)
      : _texture(std::move(texture)), _pixels(pixels) {}
  // All of it.
  explicit Picture(std::shared_ptr<Texture> texture)
      : _texture(std::move(texture)),
        _pixels{0, 0, static_cast<float>(_texture->Width()), static_cast<float>(_texture->Height())} {}

  Texture& GetTexture() const { return *_texture; }
  const base::Rect& Pixels() const { return _pixels; }  // origin at the top left of the texture

  // The same as fractions of the texture, as meshes want it.
  base::Rect PartOfTexture() const {
    const auto width = static_cast<float>(_texture->Width());
    const auto height = static_cast<float>(_texture->Height());
    return {_pixels.x / width, _pixels.y / height, _pixels.width / width, _pixels.height / height};
  }

  base::Insets border;  // pixels that a nine-slice keeps
  base::Vec2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
  // Canvas units: pixels · 100 / pixelsPerUnit; in the world a hundredth of that.
  base::Vec2 NativeSize() const { return _pixels.Size() * (100 / pixelsPerUnit); }

 private:
  std::shared_ptr<Texture> _texture;
  base::Rect _pixels;
};

}  // namespace engine
