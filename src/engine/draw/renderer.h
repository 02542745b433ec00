// Draws the scenes, in one pass over the tree with as few calls to the driver as the order allows, and only
// when something visible changed. Nobody but the engine and the driver program talks to it directly.
#pragma once

#include <cstdint>
#include <memory>

#include "base/files.h"
#include "engine/draw/picture.h"

namespace engine {

class Engine;

class Renderer {
 public:
  explicit Renderer(Engine& engine);
  ~Renderer();

  void MarkChanged();
  bool Draw();  // step 8; false when nothing had changed
  std::uint64_t CountDrawn() const;

  std::shared_ptr<Texture> MakeTexture(int width, int height, std::span<const std::uint8_t> rgba,
                                       Texture::Filter filter = Texture::Filter::Smooth);
  // What was last drawn, as PNG.
  bool SaveScreen(const base::Path& file);

  struct Impl;
  Impl& GetImpl() { return *_impl; }

 private:
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
