// The part of the renderer that calls the graphics driver. It manages shader programs, buffers and render
// targets.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"
#include "engine/draw/batches.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/texture.h"

namespace engine {

class GlyphPages;

class Gpu {
 public:
  explicit Gpu(std::shared_ptr<UnusedTextures> unusedTextures);
  ~Gpu();

  // Where to draw: into `texture`, or into the window if it is null. `fullSize` is the size of this target,
  // and `area` is the part that shows the picture.
  struct Target {
    Texture* texture = nullptr;
    base::Rect area;
    base::Vec2 fullSize;
  };
  // What to do about pictures that are still being decoded. Skip leaves them out or shows them at a lower
  // resolution.
  enum class UnfinishedPictures { WaitFor, Skip };

  // If `background` is std::nullopt, the existing content isn't cleared. Returns false if unfinished pictures
  // were skipped.
  bool Draw(const Batches& batches, const Target& target, std::optional<Colour> background,
            GlyphPages& glyphs, UnfinishedPictures unfinishedPictures = UnfinishedPictures::WaitFor);
  Bitmap Read(const Target& target) const;  // top row first
  // Copies pixels from the target to the texture. `lowerLeft` is the lower left corner of the copied part.
  void Copy(const Target& target, base::Vec2 lowerLeft, Texture& texture) const;

 private:
  struct Program;
  const Program& GetProgram(const Batch& batch, const ClipArea& area);
  void DeleteUnusedTextures();
  void BeginDrawing(const Target& target, std::optional<Colour> background);
  void CreateGlyphTexture(int layers);
  void UploadVertices(const Batches& batches);
  void UploadGlyphs(GlyphPages& glyphs);
  void SetClipRects(const Program& program, const ClipArea& area);
  void SetClipPictures(const Program& program, const ClipArea& area);
  void SetColours(const Program& program, const Material& material);

  std::shared_ptr<UnusedTextures> _unusedTextures;
  std::vector<std::unique_ptr<Program>> _programs;
  unsigned _vertexArray = 0;
  unsigned _vertexBuffer = 0;
  unsigned _indexBuffer = 0;
  unsigned _glyphTexture = 0;
  int _glyphTextureLayers = 0;
};

}  // namespace engine
