// A region of a texture, together with settings for showing it.
#pragma once

#include <memory>

#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Texture;

class Picture : public base::Tracked {
 public:
  Picture(std::shared_ptr<Texture> texture, base::Rect pixels);
  // Creates a picture of the whole texture.
  explicit Picture(std::shared_ptr<Texture> texture, float pixelsPerUnit = 100);

  Texture& GetTexture() const { return *_texture; }
  const base::Rect& Pixels() const { return _pixels; }  // origin at the top left of the texture
  // Returns the region in fractions of the texture's size, with the origin at the top left.
  base::Rect TextureRegion() const;
  // The size in canvas units. The size in world units is a hundredth of it.
  base::Vec2 NativeSize() const { return _pixels.Size() * (100 / pixelsPerUnit); }

  base::Insets border;  // in pixels; sliced images don't stretch the corners inside it
  base::Vec2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;

 private:
  std::shared_ptr<Texture> _texture;
  base::Rect _pixels;
};

}  // namespace engine
