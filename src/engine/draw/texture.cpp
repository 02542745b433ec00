#include "engine/draw/texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <utility>

#include "base/runtime.h"
#include "engine/draw/picture_reduction.h"

namespace engine {

namespace {
// How long a frame waits for a picture, counted from the request to decode it. Most pictures are ready by
// then, so they appear in the frame that requested them.
constexpr std::chrono::milliseconds MaxWait{8};
// The first mipmap that remains after ReleasePixels, and how much smaller its sides are.
constexpr std::ptrdiff_t CoarseLevel = 3;
constexpr float CoarseReduction = 8;
}  // namespace

Texture::Texture(std::weak_ptr<UnusedTextures> unusedTextures, Bitmap bitmap, Filter filter)
    : _unusedTextures(std::move(unusedTextures)),
      _width(bitmap.width),
      _height(bitmap.height),
      _filter(filter),
      _pixels(PreparePixels(std::move(bitmap))) {
  if (_filter == Filter::Smooth) AddMipmaps(_pixels);
}

Texture::Texture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, PngFile file)
    : _unusedTextures(std::move(unusedTextures)),
      _width(width),
      _height(height),
      _file(std::move(file)),
      _isReleased(true) {
  const bool isReducible = std::min(_width, _height) > 1;
  if (!isReducible) _file.reduction = 1;
}

Texture::Texture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, Filter filter)
    : _unusedTextures(std::move(unusedTextures)), _width(width), _height(height), _filter(filter) {}

Texture::~Texture() {
  const auto unusedTextures = _unusedTextures.lock();
  if (!unusedTextures) return;
  if (_handle) unusedTextures->textures.push_back(_handle);
  if (_framebuffer) unusedTextures->framebuffers.push_back(_framebuffer);
}

void Texture::BeginDecoding(float reduction) {
  _file.reduction = reduction;
  _isReleased = false;
  _waitDeadline = std::chrono::steady_clock::now() + MaxWait;
  _decodedPixels = DecodePixels(_file.bytes, _width * _height, reduction);
}

void Texture::RequestPixels() {
  if (_isReleased) BeginDecoding(_file.reduction);
}

float Texture::Reduction() const {
  return _isReleased ? _file.reduction * CoarseReduction : _file.reduction;
}

void Texture::LimitReduction(float maxReduction) {
  if (Reduction() > maxReduction) BeginDecoding(std::min(maxReduction, _file.reduction));
}

std::size_t Texture::CountBytes() const {
  const float reduction = Reduction();
  return std::size_t{4} * ReducedSide(_width, reduction) * ReducedSide(_height, reduction);
}

void Texture::ReleasePixels() {
  if (_isReleased || _framebuffer || IsDecoding()) return;
  TexturePixels& pixels = GetPixels();
  const bool canBeDecodedAgain = !_file.bytes.empty();
  if (!canBeDecodedAgain) return;
  const bool isUploaded = pixels.levels.empty();
  if (!isUploaded) KeepCoarsePixels(pixels.levels);
  if (_coarsePixels.empty()) return;
  pixels.levels = std::exchange(_coarsePixels, {});
  _isReleased = true;
  UploadAndGetHandle();
}

void Texture::KeepCoarsePixels(std::vector<Bitmap>& levels) {
  const std::ptrdiff_t firstLevel = std::min(CoarseLevel, std::ssize(levels));
  _coarsePixels.assign(std::move_iterator(levels.begin() + firstLevel), std::move_iterator(levels.end()));
}

bool Texture::IsDecoding() const {
  return _decodedPixels.valid() &&
         _decodedPixels.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

bool Texture::IsReadyInTime() const {
  return !_decodedPixels.valid() || _decodedPixels.wait_until(_waitDeadline) != std::future_status::timeout;
}

TexturePixels& Texture::GetPixels() {
  if (!_decodedPixels.valid()) return _pixels;
  _pixels = _decodedPixels.get();
  if (!_pixels.levels.empty()) return _pixels;
  base::LogError("Assets.Find", "damaged picture: " + _file.name);
  _file = {};
  _pixels = PreparePixels({_width, _height, base::Bytes(std::size_t{4} * _width * _height)});
  AddMipmaps(_pixels);
  return _pixels;
}

bool Texture::IsOpaqueAt(int x, int y) {
  if (x < 0 || y < 0 || x >= _width || y >= _height) return false;
  RequestPixels();
  const std::vector<bool>& isMostlyOpaque = GetPixels().isMostlyOpaque;
  return isMostlyOpaque.empty() || isMostlyOpaque[static_cast<std::size_t>(y) * _width + x];
}

void Texture::CreateEmptyTexture() {
  const bool isSmooth = _filter == Filter::Smooth;
  glGenTextures(1, &_handle);
  glBindTexture(GL_TEXTURE_2D, _handle);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
}

unsigned Texture::UploadAndGetHandle() {
  TexturePixels& pixels = GetPixels();
  const bool areAllUploaded = _handle && pixels.levels.empty();
  if (areAllUploaded) return _handle;
  // The previous texture has another number of pixels.
  if (const auto unusedTextures = _unusedTextures.lock(); _handle && unusedTextures)
    unusedTextures->textures.push_back(_handle);
  std::vector<Bitmap> levels = std::exchange(pixels.levels, {});
  const int width = levels.empty() ? _width : levels[0].width;
  const int height = levels.empty() ? _height : levels[0].height;
  const auto shortestSide = static_cast<unsigned>(std::max(std::min(width, height), 1));
  const int levelCount = _filter == Filter::Smooth ? std::bit_width(shortestSide) : 1;
  CreateEmptyTexture();
  glTexStorage2D(GL_TEXTURE_2D, levelCount, GL_RGBA8, width, height);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  int level = 0;
  for (const Bitmap& bitmap : levels) {
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    bitmap.rgba.data());
    ++level;
  }
  const bool canBeDecodedAgain = !_file.bytes.empty();
  if (canBeDecodedAgain && !_isReleased) KeepCoarsePixels(levels);
  return _handle;
}

unsigned Texture::PrepareFramebuffer() {
  if (_framebuffer) return _framebuffer;
  constexpr float NoReduction = 1;
  LimitReduction(NoReduction);
  const unsigned texture = UploadAndGetHandle();
  glGenFramebuffers(1, &_framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  return _framebuffer;
}

void Texture::UseMipmaps(bool isNeeded) {
  if (_filter == Filter::Hard) return;  // has no mipmaps
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isNeeded ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
}

void Texture::UpdateMipmaps() {
  if (_filter == Filter::Hard) return;  // has no mipmaps
  glBindTexture(GL_TEXTURE_2D, UploadAndGetHandle());
  glGenerateMipmap(GL_TEXTURE_2D);
}

}  // namespace engine
