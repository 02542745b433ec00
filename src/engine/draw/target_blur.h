// Creates a small, blurred copy of what has been drawn so far. The copy has few pixels, so blurring it is
// fast, and it still looks smooth when it is enlarged.
#pragma once

#include <memory>
#include <vector>

#include "engine/draw/gpu.h"

namespace engine {

class TargetBlur {
 public:
  explicit TargetBlur(std::weak_ptr<UnusedTextures> unusedTextures);

  // Returns the OpenGL id of a texture with the copy, top row first. The next call overwrites the texture.
  // Leaves another framebuffer, viewport and program behind, and the scissor test disabled.
  unsigned Copy(const Gpu& gpu, const Gpu::Target& target);

 private:
  Texture& PrepareTexture(std::size_t index, base::Vec2 size);
  void BlurAlong(base::Vec2 axis, Texture& from, Texture& to) const;

  std::weak_ptr<UnusedTextures> _unusedTextures;
  std::vector<std::unique_ptr<Texture>> _textures;  // each one half as wide and high as the previous one
  unsigned _program = 0;
  int _stepLocation = 0;
  int _radiusLocation = 0;
};

}  // namespace engine
