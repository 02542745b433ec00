#include "engine/draw/texture_pixels.h"

#include <algorithm>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <optional>
#include <span>
#include <thread>
#include <type_traits>

#include "engine/draw/picture_reduction.h"
#include "engine/draw/plain_png.h"
#include "engine/draw/visible_parts.h"

namespace engine {

namespace {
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

// Returns the index of the first translucent pixel, or the number of pixels if all of them are opaque.
std::size_t FindFirstTranslucentPixel(std::span<const std::uint8_t> rgba) {
  constexpr std::size_t AlphaOffset = 3;
  const std::size_t pixelCount = rgba.size() / 4;
  std::size_t pixel = 0;
  while (pixel < pixelCount && rgba[pixel * 4 + AlphaOffset] == 255) ++pixel;
  return pixel;
}

TexturePixels DecodeAndReduce(const base::Bytes& file, float reduction) {
  std::optional<Bitmap> bitmap = DecodePlainPng(file);
  if (!bitmap) return {};
  TexturePixels pixels = PreparePixels(std::move(*bitmap));
  if (reduction > 1) pixels.levels[0] = ShrinkBitmap(pixels.levels[0], reduction);
  pixels.reduction = reduction;
  if (!pixels.isOpaque) pixels.visibleParts = FindVisibleParts(pixels.levels[0]);
  AddMipmaps(pixels);
  return pixels;
}
}  // namespace

TexturePixels PreparePixels(Bitmap unmultiplied) {
  TexturePixels pixels;
  const std::span<std::uint8_t> rgba(pixels.levels.emplace_back(std::move(unmultiplied)).rgba);
  const std::size_t pixelCount = rgba.size() / 4;
  const std::size_t firstTranslucent = FindFirstTranslucentPixel(rgba);
  pixels.isOpaque = firstTranslucent == pixelCount;
  if (pixels.isOpaque) return pixels;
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

void AddMipmaps(TexturePixels& pixels) {
  constexpr float HalfSize = 2;
  while (std::min(pixels.levels.back().width, pixels.levels.back().height) > 1)
    pixels.levels.push_back(ShrinkBitmap(pixels.levels.back(), HalfSize));
}

std::future<TexturePixels> DecodePixels(base::Bytes file, int pixelCount, float reduction) {
  return DecodingQueue::Get().Add(
      pixelCount, [file = std::move(file), reduction] { return DecodeAndReduce(file, reduction); });
}

}  // namespace engine
