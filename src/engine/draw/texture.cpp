#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

#include "base/runtime.h"
#include "engine/draw/decoding.h"
#include "engine/draw/gpu.h"
#include "engine/draw/picture_reduction.h"
#include "engine/draw/plain_png.h"
#include "engine/engine.h"

namespace engine {

namespace {
// How long a frame waits for a picture, counted from the request to decode it. Most pictures are ready by
// then, so they appear in the frame that requested them.
constexpr std::chrono::milliseconds MaxWait{8};

// Decodes pictures in a thread pool, because starting a thread for each picture would take longer than
// reading its file. To save memory, only a limited number of pixels is decoded at the same time.
class DecodingQueue {
 public:
  static DecodingQueue& Get() {
    static DecodingQueue queue;
    return queue;
  }

  template <class Work>
  auto Add(int pixels, Work work) {
    std::packaged_task<std::invoke_result_t<Work>()> task(std::move(work));
    auto result = task.get_future();
    const std::lock_guard lock(_mutex);
    _waitingTasks.push_back({pixels, std::packaged_task<void()>(std::move(task))});
    _queueChanged.notify_one();
    return result;
  }

 private:
  struct Task {
    int pixels;
    std::packaged_task<void()> work;
  };

  DecodingQueue() {
    constexpr int ThreadCount = 4;
    while (std::ssize(_threads) < ThreadCount)
      _threads.emplace_back([this](const std::stop_token& stopToken) { Run(stopToken); });
  }

  void Run(const std::stop_token& stopToken) {
    std::unique_lock lock(_mutex);
    while (_queueChanged.wait(lock, stopToken, [this] { return CanStartNext(); })) {
      const int pixels = _waitingTasks.front().pixels;
      _pixelsInProgress += pixels;
      {
        std::packaged_task<void()> work = std::move(_waitingTasks.front().work);
        _waitingTasks.pop_front();
        lock.unlock();
        work();
      }  // destroys `work` and the file that it contains
      lock.lock();
      _pixelsInProgress -= pixels;
      _queueChanged.notify_all();
    }
  }

  bool CanStartNext() const {
    constexpr int MaxPixelsInProgress = 1'000'000;
    return !_waitingTasks.empty() &&
           (_pixelsInProgress == 0 ||
            _pixelsInProgress + _waitingTasks.front().pixels <= MaxPixelsInProgress);
  }

  std::mutex _mutex;
  std::condition_variable_any _queueChanged;
  std::deque<Task> _waitingTasks;
  int _pixelsInProgress = 0;
  // Must be the last member, because the threads use the other members until they end.
  std::vector<std::jthread> _threads;
};
}  // namespace

// Returns the index of the first translucent pixel, or the number of pixels if all of them are opaque.
static std::size_t FindFirstTranslucentPixel(std::span<const std::uint8_t> rgba) {
  constexpr std::size_t AlphaOffset = 3;
  const std::size_t pixelCount = rgba.size() / 4;
  std::size_t pixel = 0;
  while (pixel < pixelCount && rgba[pixel * 4 + AlphaOffset] == 255) ++pixel;
  return pixel;
}

GpuTexture::Pixels GpuTexture::PreparePixels(std::vector<std::uint8_t> unmultiplied) {
  Pixels pixels{.rgba = std::move(unmultiplied)};
  const std::span<std::uint8_t> rgba(pixels.rgba);
  const std::size_t pixelCount = rgba.size() / 4;
  const std::size_t firstTranslucent = FindFirstTranslucentPixel(rgba);
  const bool isWholePictureOpaque = firstTranslucent == pixelCount;
  if (isWholePictureOpaque) return pixels;
  constexpr unsigned HalfOpaque = 128;
  pixels.isMostlyOpaque.assign(pixelCount, true);
  // Nearly all pixels are either transparent or opaque. Handle these without a multiplication, which is
  // faster.
  for (std::size_t pixel = firstTranslucent; pixel < pixelCount; ++pixel) {
    std::uint8_t* const channels = &rgba[pixel * 4];
    const unsigned alpha = channels[3];
    if (alpha < HalfOpaque) pixels.isMostlyOpaque[pixel] = false;
    if (alpha == 0)
      std::memset(channels, 0, 4);
    else if (alpha != 255)
      for (int i = 0; i < 3; ++i) channels[i] = static_cast<std::uint8_t>((channels[i] * alpha + 127) / 255);
  }
  return pixels;
}

GpuTexture::GpuTexture(std::weak_ptr<UnusedTextures> unusedTextures, Bitmap bitmap, Filter filter)
    : _unusedTextures(std::move(unusedTextures)),
      _width(bitmap.width),
      _height(bitmap.height),
      _filter(filter),
      _pixels(PreparePixels(std::move(bitmap.rgba))) {}

GpuTexture::GpuTexture(std::weak_ptr<UnusedTextures> unusedTextures, int width, int height, Filter filter)
    : _unusedTextures(std::move(unusedTextures)), _width(width), _height(height), _filter(filter) {}

GpuTexture::~GpuTexture() {
  const auto unusedTextures = _unusedTextures.lock();
  if (!unusedTextures) return;
  if (_handle) unusedTextures->textures.push_back(_handle);
  if (_framebuffer) unusedTextures->framebuffers.push_back(_framebuffer);
}

GpuTexture::Pixels GpuTexture::Decode(const base::Bytes& file, float reduction) {
  std::optional<Bitmap> bitmap = DecodePlainPng(file);
  if (!bitmap) return {};
  Pixels pixels = PreparePixels(std::move(bitmap->rgba));
  if (reduction > 1)
    pixels.rgba = ShrinkBitmap({bitmap->width, bitmap->height, std::move(pixels.rgba)}, reduction).rgba;
  pixels.reduction = reduction;
  return pixels;
}

void GpuTexture::BeginDecoding(float reduction) {
  _reduction = reduction;
  _waitDeadline = std::chrono::steady_clock::now() + MaxWait;
  base::Bytes file = reduction > 1 ? _file : std::exchange(_file, {});
  _decodedPixels = DecodingQueue::Get().Add(
      _width * _height, [file = std::move(file), reduction] { return Decode(file, reduction); });
}

void GpuTexture::DecodeInBackground(base::Bytes file, std::string name, float reduction) {
  _name = std::move(name);
  _file = std::move(file);
  BeginDecoding(std::min(_width, _height) > 1 ? reduction : 1);
}

void GpuTexture::LimitReduction(float maxReduction) {
  if (Reduction() > maxReduction) BeginDecoding(maxReduction);
}

bool GpuTexture::IsDecoding() const {
  return _decodedPixels.valid() &&
         _decodedPixels.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

bool IsReadyToShow(const Engine& engine, const Picture& picture) {
  return engine.Settings().hasSimulatedClock ||
         !static_cast<const GpuTexture&>(picture.GetTexture()).IsDecoding();
}

bool GpuTexture::IsReadyInTime() const {
  return !_decodedPixels.valid() || _decodedPixels.wait_until(_waitDeadline) != std::future_status::timeout;
}

GpuTexture::Pixels& GpuTexture::GetPixels() const {
  if (!_decodedPixels.valid()) return _pixels;
  _pixels = _decodedPixels.get();
  if (!_pixels.rgba.empty()) return _pixels;
  base::LogError("Assets.Find", "damaged picture: " + _name);
  _file.clear();
  return _pixels = PreparePixels(base::Bytes(std::size_t{4} * _width * _height));
}

float GpuTexture::AlphaAt(int x, int y) const {
  if (x < 0 || y < 0 || x >= _width || y >= _height) return 0;
  const std::vector<bool>& isMostlyOpaque = GetPixels().isMostlyOpaque;
  return isMostlyOpaque.empty() || isMostlyOpaque[static_cast<std::size_t>(y) * _width + x] ? 1 : 0;
}

void GpuTexture::CreateEmptyTexture() {
  const bool isSmooth = _filter == Filter::Smooth;
  glGenTextures(1, &_handle);
  glBindTexture(GL_TEXTURE_2D, _handle);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
}

unsigned GpuTexture::UploadAndGetHandle() {
  Pixels& pixels = GetPixels();
  const bool areAllUploaded = _handle && pixels.rgba.empty();
  if (areAllUploaded) return _handle;
  if (_handle) glDeleteTextures(1, &_handle);  // delete the texture with fewer pixels
  const bool isSmooth = _filter == Filter::Smooth;
  const int width = ReducedSide(_width, pixels.reduction);
  const int height = ReducedSide(_height, pixels.reduction);
  const auto longestSide = static_cast<unsigned>(std::max({width, height, 1}));
  const int mipmapLevels = isSmooth ? std::bit_width(longestSide) : 1;
  CreateEmptyTexture();
  glTexStorage2D(GL_TEXTURE_2D, mipmapLevels, GL_RGBA8, width, height);
  const std::vector<std::uint8_t> rgba = std::move(pixels.rgba);
  if (!rgba.empty()) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
    if (isSmooth) glGenerateMipmap(GL_TEXTURE_2D);
  }
  return _handle;
}

unsigned GpuTexture::PrepareFramebuffer() {
  if (_framebuffer) return _framebuffer;
  constexpr float NoReduction = 1;
  LimitReduction(NoReduction);
  const unsigned texture = UploadAndGetHandle();
  glGenFramebuffers(1, &_framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  return _framebuffer;
}

void GpuTexture::UpdateMipmaps() {
  glBindTexture(GL_TEXTURE_2D, UploadAndGetHandle());
  glGenerateMipmap(GL_TEXTURE_2D);
}

}  // namespace engine
