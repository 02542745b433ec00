// Draws the scenes, but only when something visible has changed. Combines graphics into as few draw calls as
// possible.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "base/colour.h"
#include "base/files.h"
#include "base/geometry.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/texture.h"

namespace engine {

class Camera;
class Engine;
class Fonts;
class Mask;
class Node;
class Picture;
struct ScreenPart;
struct View;

class Renderer {
 public:
  explicit Renderer(Engine& engine);
  ~Renderer();

  void RequestRedraw();
  bool Draw();  // called once per frame; returns true if the screen was drawn
  std::uint64_t CountDrawnFrames() const;
  // If `isLazy` is true, the screen is only drawn when its pixels are read or saved. This saves time when the
  // engine runs off-screen, where nobody looks at most frames.
  void DrawOnlyForScreenshots(bool isLazy);

  std::shared_ptr<Texture> MakeTexture(Bitmap bitmap, Texture::Filter filter = Texture::Filter::Smooth);
  // Creates a texture from a compressed picture, whose data isn't needed after the call. Returns null if the
  // graphics hardware doesn't support the format or drawing isn't possible.
  std::shared_ptr<Texture> MakeTexture(const PackedPicture& picture,
                                       Texture::Filter filter = Texture::Filter::Smooth);
  // Creates a texture that is decoded on another thread. The size must be that of the picture in the file.
  std::shared_ptr<Texture> MakeTexture(int width, int height, PngFile file);

  // Draws the screen and returns its pixels, or std::nullopt if drawing isn't possible.
  std::optional<Bitmap> ReadScreen();
  bool SaveScreen(const base::Path& file);  // as a PNG file
  std::optional<Bitmap> Read(Texture& texture);

  float PixelSize() const;  // the height of a physical pixel of the window, in world units
  Fonts& GetFonts();

  // --- for cameras and masks
  std::shared_ptr<Texture> MakeTarget(int width, int height);  // a texture to draw into
  bool DrawInto(Texture& texture, std::span<Node* const> subtrees, const View& view);
  ScreenPart DrawScreenPart(std::span<Node* const> subtrees, const base::Rect& area, base::Colour background);
  void AddCamera(const Camera& camera) { _cameras.push_back(&camera); }
  void RemoveCamera(const Camera& camera) { std::erase(_cameras, &camera); }
  // The masks that clip a subtree other than their own (see Mask::ClipSubtree).
  const std::vector<const Mask*>& SubtreeMasks() const { return _subtreeMasks; }
  void AddSubtreeMask(const Mask& mask) { _subtreeMasks.push_back(&mask); }
  void RemoveSubtreeMask(const Mask& mask) { std::erase(_subtreeMasks, &mask); }

 private:
  struct Impl;
  bool DrawNow();
  base::Colour GetBackground() const;

  std::unique_ptr<Impl> _impl;
  std::vector<const Camera*> _cameras;
  std::vector<const Mask*> _subtreeMasks;
};

}  // namespace engine
