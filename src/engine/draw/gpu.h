// The part of the renderer that calls the graphics driver. It manages shader programs, buffers, textures and
// render targets. This header itself doesn't include any OpenGL headers.
#pragma once

#include <chrono>
#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "base/colour.h"
#include "base/files.h"
#include "base/geometry.h"
#include "engine/draw/batches.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/picture.h"

namespace engine {

class GlyphPages;

// OpenGL textures and framebuffers that are no longer used. They are deleted the next time something is
// drawn. Textures only keep a weak reference to this object, because they may outlive the renderer.
struct UnusedTextures {
  std::vector<unsigned> textures;
  std::vector<unsigned> framebuffers;
};

class GpuTexture final : public Texture {
 public:
  GpuTexture(std::weak_ptr<UnusedTextures> unusedTextures, Bitmap bitmap, Filter filter);
  // Creates a texture to draw into.
  GpuTexture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, Filter filter);
  // Creates a texture from a compressed picture. The drawing context must be current. Returns null if the
  // driver doesn't support the format.
  static std::shared_ptr<GpuTexture> Make(std::weak_ptr<UnusedTextures> unusedTextures,
                                          const PackedPicture& picture, Filter filter);
  ~GpuTexture() override;

  // Decodes the pixels of a plain PNG file (see plain_png.h) on another thread. The picture must have the
  // same size as the texture. Functions that need the pixels wait for them. If the picture is reduced (see
  // picture_reduction.h), its file is kept, so that it can be decoded again when the picture is shown larger.
  void DecodeInBackground(base::Bytes file, std::string name, float reduction);
  float Reduction() const { return _file.empty() ? 1 : _reduction; }
  // Decodes the file again if the current reduction is greater than `maxReduction`.
  void LimitReduction(float maxReduction);
  bool IsDecoding() const;
  // Waits until the pixels are decoded, but no longer than a frame can afford. Returns true if they are
  // ready.
  bool IsReadyInTime() const;

  int Width() const override { return _width; }
  int Height() const override { return _height; }
  float AlphaAt(int x, int y) const override;                // either 0 or 1
  bool IsPremultiplied() const { return _isPremultiplied; }  // whether the colours are multiplied by alpha

  // The drawing context must be current for the following functions.
  unsigned UploadAndGetHandle();  // uploads new pixels, and returns the texture's OpenGL id
  // Returns the texture's OpenGL id without uploading pixels, or 0 if there is no texture yet. While a finer
  // texture is being decoded, returns the id of the coarser one.
  unsigned CurrentHandle() const { return _handle; }
  unsigned PrepareFramebuffer();  // returns the OpenGL id of the framebuffer for drawing into the texture
  void UpdateMipmaps();           // call this after drawing into the texture

 private:
  struct Pixels {
    // The colours are multiplied by alpha. Empty once the pixels have been uploaded to the driver.
    std::vector<std::uint8_t> rgba;
    // The results of AlphaAt(): whether each pixel is at least half opaque. Empty if the whole picture is
    // opaque.
    std::vector<bool> isMostlyOpaque;
    float reduction = 1;
  };
  static Pixels PreparePixels(std::vector<std::uint8_t> unmultiplied);
  static Pixels Decode(const base::Bytes& file, float reduction);
  void BeginDecoding(float reduction);
  Pixels& GetPixels() const;
  void CreateEmptyTexture();  // creates and binds an OpenGL texture that has no pixels yet

  std::weak_ptr<UnusedTextures> _unusedTextures;
  int _width;
  int _height;
  Filter _filter = Filter::Smooth;
  bool _isPremultiplied = true;
  mutable Pixels _pixels;
  mutable std::future<Pixels> _decodedPixels;  // contains no pixels if the file was damaged
  std::chrono::steady_clock::time_point _waitDeadline;
  std::string _name;
  mutable base::Bytes _file;  // empty unless the texture is reduced
  float _reduction = 1;
  unsigned _handle = 0;
  unsigned _framebuffer = 0;
};

class Gpu {
 public:
  explicit Gpu(std::shared_ptr<UnusedTextures> unusedTextures);
  ~Gpu();

  // Where to draw: into `texture`, or into the window if it is null. `fullSize` is the size of this target,
  // and `area` is the part that shows the picture.
  struct Target {
    GpuTexture* texture = nullptr;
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
  void Copy(const Target& target, base::Vec2 lowerLeft, GpuTexture& texture) const;

 private:
  struct Program;
  const Program& GetProgram(const Batch& batch, const ClipArea& area);
  void DeleteUnusedTextures();
  void BeginDrawing(const Target& target, std::optional<Colour> background);
  void CreateGlyphTexture(int layers);
  void UploadVertices(const Batches& batches);
  void UploadGlyphs(GlyphPages& glyphs);
  void SetClip(const Program& program, const ClipArea& area);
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
