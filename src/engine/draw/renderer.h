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
class Mask;
class Node;
class Picture;

// The part of the world to draw into a picture. Its width depends on the picture's aspect ratio.
struct View {
  base::Vec2 centre;
  float halfHeight = 5;
  base::Colour background = base::Colour::Clear();
};

struct ScreenPart {
  std::shared_ptr<Picture> picture;  // null if drawing isn't possible
  base::Rect area;                   // the part of the world that the picture shows
};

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

  // Immediately draws the subtrees into a new picture. Masks and opacity groups above the subtrees are
  // ignored. Returns null if drawing isn't possible.
  std::shared_ptr<Picture> DrawToPicture(std::span<Node* const> subtrees, const View& view, int width = 1024,
                                         int height = 1024);
  // Draws the subtrees into a new picture, with exactly the same pixels as on the screen. The picture
  // contains all screen pixels that `area` touches, so the returned area can be slightly larger.
  ScreenPart DrawScreenToPicture(std::span<Node* const> subtrees, const base::Rect& area,
                                 base::Colour background);

  // --- for cameras and masks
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
