// A picture in the memory of the graphics driver. Its pixels are uploaded when it is first drawn.
#pragma once

#include <chrono>
#include <future>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "base/files.h"
#include "base/ref.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/texture_pixels.h"

namespace engine {

// OpenGL textures and framebuffers that are no longer used. They are deleted the next time something is
// drawn. Textures only keep a weak reference to this object, because they may outlive the renderer.
struct UnusedTextures {
  std::vector<unsigned> textures;
  std::vector<unsigned> framebuffers;
};

// A plain PNG file (see plain_png.h) that is decoded on another thread.
struct PngFile {
  base::Bytes bytes;
  std::string name;     // for the log
  float reduction = 1;  // see picture_reduction.h
};

// Renderer::MakeTexture creates textures.
class Texture : public base::Tracked {
 public:
  enum class Filter { Smooth, Hard };

  Texture(std::weak_ptr<UnusedTextures> unusedTextures, Bitmap bitmap, Filter filter);
  // Creates a texture that is decoded on another thread when it is needed for the first time. The file is
  // kept, so that it can be decoded again when the picture is shown larger, or after ReleasePixels.
  Texture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, PngFile file);
  // Creates a texture to draw into.
  Texture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, Filter filter);
  // Creates a texture from a compressed picture. The drawing context must be current. Returns null if the
  // driver doesn't support the format.
  static std::shared_ptr<Texture> Make(std::weak_ptr<UnusedTextures> unusedTextures,
                                       const PackedPicture& picture, Filter filter);
  ~Texture();

  int Width() const { return _width; }
  int Height() const { return _height; }
  // Returns true if the pixel is at least half opaque. The origin is at the top left. Compressed pictures are
  // treated as opaque, and positions outside the texture as transparent. Waits until the file is decoded.
  bool IsOpaqueAt(int x, int y);

  // Returns true if all pixels are known to be opaque. Doesn't wait for a picture that is being decoded.
  bool IsOpaque() const { return _pixels.isOpaque && !_decodedPixels.valid(); }

  // Returns the parts that aren't transparent (see visible_parts.h), or an empty list if the whole texture
  // must be drawn, for example because the picture is being decoded.
  std::span<const base::Rect> VisibleParts() const {
    if (_isReleased || _decodedPixels.valid()) return {};
    return _pixels.visibleParts;
  }

  // Begins to decode the file on another thread, unless its pixels are already in memory.
  void RequestPixels();
  bool IsDecoding() const;  // on another thread

  // --- for the renderer
  // Returns by how much the picture is currently reduced (see picture_reduction.h). The result is at least 8
  // before RequestPixels and after ReleasePixels, because there is no sharp version then.
  float Reduction() const;
  // Decodes the file again if the current reduction is greater than `maxReduction`.
  void LimitReduction(float maxReduction);
  // Waits until the pixels are decoded, but no longer than a frame can afford. Returns true if they are
  // ready.
  bool IsReadyInTime() const;
  bool IsPremultiplied() const { return _isPremultiplied; }  // whether the colours are multiplied by alpha

  // The drawing context must be current for the following functions.
  unsigned UploadAndGetHandle();  // uploads new pixels, and returns the texture's OpenGL id
  // Returns the texture's OpenGL id without uploading pixels, or 0 if there is no texture yet. While a finer
  // texture is being decoded, returns the id of the coarser one.
  unsigned CurrentHandle() const { return _handle; }
  unsigned PrepareFramebuffer();  // returns the OpenGL id of the framebuffer for drawing into the texture
  void UpdateMipmaps();           // call this after drawing into the texture
  // Replaces the texture with a coarse version of a sixty-fourth of its size. Does nothing if the texture
  // can't be decoded again.
  void ReleasePixels();
  std::size_t CountBytes() const;  // the size of the largest mipmap in memory
  // Without mipmaps, software renderers are a third faster. The texture must be bound.
  void UseMipmaps(bool isNeeded);

 private:
  void BeginDecoding(float reduction);
  void KeepCoarsePixels(std::vector<Bitmap>& levels);  // moves them out of `levels`
  TexturePixels& GetPixels();
  void CreateEmptyTexture();  // creates and binds an OpenGL texture that has no pixels yet

  std::weak_ptr<UnusedTextures> _unusedTextures;
  int _width;
  int _height;
  Filter _filter = Filter::Smooth;
  bool _isPremultiplied = true;
  TexturePixels _pixels;
  std::future<TexturePixels> _decodedPixels;  // contains no pixels if the file was damaged
  std::chrono::steady_clock::time_point _waitDeadline;
  PngFile _file;                      // contains no bytes if the texture wasn't created from a file
  std::vector<Bitmap> _coarsePixels;  // the smallest mipmaps, for ReleasePixels
  bool _isReleased = false;           // whether the file must be decoded before the picture is sharp
  unsigned _handle = 0;
  unsigned _framebuffer = 0;
};

}  // namespace engine
