// The renderer's side of the driver: programs, buffers, textures, and where is drawn to. Its header keeps the
// driver's own types out.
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

// Numbers of textures that nobody holds any more; deleted when the context is at hand again. Gone with the
// renderer, so that a texture may outlive it.
struct TextureWaste {
  std::vector<unsigned> textures;
  std::vector<unsigned> frames;
};

class GpuTexture final : public Texture {
 public:
  GpuTexture(std::weak_ptr<TextureWaste> waste, Bitmap bitmap, Filter filter);
  // One that is drawn to.
  GpuTexture(std::weak_ptr<TextureWaste> waste, int width, int height, Filter filter);
  // With the context at hand. None when the driver doesn't know the form.
  static std::shared_ptr<GpuTexture> Make(std::weak_ptr<TextureWaste> waste, const PackedPicture& picture,
                                          Filter filter);
  ~GpuTexture() override;

  // Gets its pixels from a plain PNG file of its size, decoded on another thread. Whatever needs them waits.
  // A reduced one (see reduced.h) keeps the file, in case it is shown larger after all.
  void DecodeAside(base::Bytes file, std::string name, float reduction);
  float Reduction() const { return _file.empty() ? 1 : _reduction; }
  void Refine(float reduction);  // decodes it again, if it is reduced by more
  bool IsDecoding() const;
  // Waits for that decoding no longer than a frame can afford; true when it has ended.
  bool IsReadyInTime() const;

  int Width() const override { return _width; }
  int Height() const override { return _height; }
  float AlphaAt(int x, int y) const override;          // rounded to 0 or 1
  bool IsMultiplied() const { return _isMultiplied; }  // its colours by their opacity

  // With the context at hand:
  unsigned Number();                                // brings the pixels to the driver when first asked
  unsigned NumberSoFar() const { return _number; }  // 0, or the coarser one while it is refined
  unsigned Frame();
  void MakeSmaller();  // the smaller copies that are shown when it is shown small

 private:
  struct Pixels {
    std::vector<std::uint8_t> rgba;  // multiplied by their opacity; until the driver has them
    std::vector<bool> isSolid;  // at least half opaque, which is all that masks ask; none when all is opaque
    float reduction = 1;
  };
  static Pixels Multiply(std::vector<std::uint8_t> rgba);
  static Pixels Decode(const base::Bytes& file, float reduction);
  void BeginDecoding(float reduction);
  Pixels& GetPixels() const;
  void Begin();  // gets its number and is bound, still without pixels

  std::weak_ptr<TextureWaste> _waste;
  int _width;
  int _height;
  Filter _filter = Filter::Smooth;
  bool _isMultiplied = true;
  mutable Pixels _pixels;
  mutable std::future<Pixels> _decoded;  // none of them when the file was damaged
  std::chrono::steady_clock::time_point _awaitedUntil;
  std::string _name;
  mutable base::Bytes _file;  // while it is reduced
  float _reduction = 1;
  unsigned _number = 0;
  unsigned _frame = 0;
};

class Gpu {
 public:
  explicit Gpu(std::shared_ptr<TextureWaste> waste);
  ~Gpu();

  // Where a picture goes: a texture, or the window (none) with its own area for it.
  struct Target {
    GpuTexture* texture = nullptr;
    base::Rect area;
    base::Vec2 whole;
  };
  // Without a background it draws over what is there. In a hurry it leaves out the pictures that are still
  // being decoded, and then answers false.
  bool Draw(const Batches& batches, const Target& target, std::optional<Colour> background,
            GlyphPages& glyphs, bool isInAHurry = false);
  Bitmap Read(const Target& target) const;  // top row first
  // Fills the texture with the pixels of the target from `low` on, counted from its lower left corner.
  void Copy(const Target& target, base::Vec2 low, GpuTexture& texture) const;

 private:
  struct Program;
  const Program& FindProgram(const Batch& batch, const ClipArea& area);
  void Bind(const Target& target, std::optional<Colour> background);
  void Upload(const Batches& batches);
  void UploadGlyphs(GlyphPages& glyphs);
  void SetClip(const Program& program, const ClipArea& area);
  void SetColours(const Program& program, const Material& material);

  std::shared_ptr<TextureWaste> _waste;
  std::vector<std::unique_ptr<Program>> _programs;
  unsigned _layout = 0;
  unsigned _corners = 0;
  unsigned _indices = 0;
  unsigned _glyphs = 0;
  int _glyphPages = 0;
};

}  // namespace engine
