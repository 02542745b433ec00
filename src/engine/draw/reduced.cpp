#include "engine/draw/reduced.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/draw/picture.h"

namespace engine {

namespace {
// Each pixel of the smaller picture lies between two neighbouring pixels of the original: `first` and the one
// after it.
struct Between {
  std::size_t first;
  std::uint32_t share;  // weight of the second pixel, in 256ths
};

Between PlaceInWhole(int pixel, int length, int wholeLength) {
  const double middle = (pixel + 0.5) * wholeLength / length - 0.5;
  return {static_cast<std::size_t>(middle), static_cast<std::uint32_t>((middle - std::floor(middle)) * 256)};
}

// Mixes two pixels, two colour channels at a time.
std::uint32_t MixPixels(std::uint32_t one, std::uint32_t other, std::uint32_t share) {
  constexpr std::uint32_t Even = 0x00FF00FF, Half = 0x00800080;
  if (one == other) return one;
  const auto mix = [&](std::uint32_t a, std::uint32_t b) {
    return ((a & Even) * (256 - share) + (b & Even) * share + Half) >> 8 & Even;
  };
  return mix(one, other) | mix(one >> 8, other >> 8) << 8;
}

std::uint32_t MixInRow(const std::uint8_t* row, Between place) {
  std::uint32_t two[2];
  std::memcpy(two, row + place.first * 4, sizeof two);
  return MixPixels(two[0], two[1], place.share);
}
}  // namespace

Bitmap Reduced(const Bitmap& bitmap, float reduction) {
  const int width = ReducedSide(bitmap.width, reduction), height = ReducedSide(bitmap.height, reduction);
  Bitmap reduced{width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height)};
  std::vector<Between> columns;
  for (int x = 0; x < width; ++x) columns.push_back(PlaceInWhole(x, width, bitmap.width));
  const std::size_t pitch = std::size_t{4} * bitmap.width;
  std::uint8_t* to = reduced.rgba.data();
  for (int y = 0; y < height; ++y) {
    const Between line = PlaceInWhole(y, height, bitmap.height);
    const std::uint8_t* const row = &bitmap.rgba[line.first * pitch];
    for (const Between column : columns) {
      const std::uint32_t pixel = MixPixels(MixInRow(row, column), MixInRow(row + pitch, column), line.share);
      std::memcpy(to, &pixel, sizeof pixel);
      to += sizeof pixel;
    }
  }
  return reduced;
}

float ReductionFor(float texelsForAPixel) {
  constexpr float LeastTexelsLeft = 1.1f;
  for (const float reduction : {2.0f, 1.5f})
    if (texelsForAPixel / reduction >= LeastTexelsLeft) return reduction;
  return 1;
}

float ReductionFor(const Batches& batches, const Batch& batch) {
  float fewest = std::numeric_limits<float>::max();
  const base::Vec2 size{static_cast<float>(batch.texture->Width()),
                        static_cast<float>(batch.texture->Height())};
  const auto indices = batches.Indices().subspan(batch.firstIndex, batch.indexCount);
  for (std::size_t at = 0; at + 2 < indices.size(); at += 3) {
    const auto corner = [&](int which) -> const Corner& { return batches.Corners()[indices[at + which]]; };
    const base::Vec2 p = corner(1).position - corner(0).position, q = corner(2).position - corner(0).position;
    const base::Vec2 s = corner(1).texture - corner(0).texture, t = corner(2).texture - corner(0).texture;
    const float area = std::abs(p.x * q.y - p.y * q.x);
    if (area < 1) continue;
    // A screen pixel may cover more texels in one direction than in the other. The driver chooses the mipmap
    // by the larger number.
    const auto texels = [&](base::Vec2 step) { return std::hypot(step.x * size.x, step.y * size.y) / area; };
    fewest = std::min(fewest, std::max(texels(s * q.y - t * p.y), texels(t * p.x - s * q.x)));
  }
  return ReductionFor(fewest);
}

}  // namespace engine
