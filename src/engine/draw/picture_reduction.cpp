#include "engine/draw/picture_reduction.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/draw/picture.h"

namespace engine {

namespace {
// Each pixel of the smaller picture lies between two neighbouring pixels of the original: `first` and the one
// after it.
struct PixelPair {
  std::size_t first;
  std::uint32_t secondWeight;  // weight of the second pixel, in 256ths
};

PixelPair FindSourcePixels(int pixel, int length, int wholeLength) {
  const double middle = (pixel + 0.5) * wholeLength / length - 0.5;
  return {static_cast<std::size_t>(middle), static_cast<std::uint32_t>((middle - std::floor(middle)) * 256)};
}

// Mixes two pixels, two colour channels at a time.
std::uint32_t MixPixels(std::uint32_t first, std::uint32_t second, std::uint32_t secondWeight) {
  constexpr std::uint32_t EvenChannels = 0x00FF00FF, Rounding = 0x00800080;
  if (first == second) return first;
  const auto mix = [&](std::uint32_t a, std::uint32_t b) {
    return ((a & EvenChannels) * (256 - secondWeight) + (b & EvenChannels) * secondWeight + Rounding) >> 8 &
           EvenChannels;
  };
  return mix(first, second) | mix(first >> 8, second >> 8) << 8;
}

std::uint32_t MixInRow(const std::uint8_t* row, PixelPair pair) {
  std::uint32_t pixels[2];
  std::memcpy(pixels, row + pair.first * 4, sizeof pixels);
  return MixPixels(pixels[0], pixels[1], pair.secondWeight);
}

// Returns how many texels a screen pixel of this triangle covers, or the largest number if the triangle is
// smaller than a pixel. A pixel may cover more texels in one direction than in the other. Returns the larger
// number, because the driver chooses the mipmap based on it.
float MeasureTexelsPerPixel(const GpuVertex& first, const GpuVertex& second, const GpuVertex& third,
                            base::Vec2 textureSize) {
  const base::Vec2 edge1 = second.position - first.position;
  const base::Vec2 edge2 = third.position - first.position;
  const float area = std::abs(edge1.x * edge2.y - edge1.y * edge2.x);
  if (area < 1) return std::numeric_limits<float>::max();
  const base::Vec2 textureEdge1 = second.texturePosition - first.texturePosition;
  const base::Vec2 textureEdge2 = third.texturePosition - first.texturePosition;
  const auto countTexels = [&](base::Vec2 step) {
    return std::hypot(step.x * textureSize.x, step.y * textureSize.y) / area;
  };
  const float texelsAlongX = countTexels(textureEdge1 * edge2.y - textureEdge2 * edge1.y);
  const float texelsAlongY = countTexels(textureEdge2 * edge1.x - textureEdge1 * edge2.x);
  return std::max(texelsAlongX, texelsAlongY);
}
}  // namespace

Bitmap ShrinkBitmap(const Bitmap& bitmap, float reduction) {
  const int width = ReducedSide(bitmap.width, reduction), height = ReducedSide(bitmap.height, reduction);
  Bitmap reduced{width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height)};
  std::vector<PixelPair> columnPairs;
  for (int x = 0; x < width; ++x) columnPairs.push_back(FindSourcePixels(x, width, bitmap.width));
  const std::size_t bytesPerRow = std::size_t{4} * bitmap.width;
  std::uint8_t* destination = reduced.rgba.data();
  for (int y = 0; y < height; ++y) {
    const PixelPair rowPair = FindSourcePixels(y, height, bitmap.height);
    const std::uint8_t* const firstRow = &bitmap.rgba[rowPair.first * bytesPerRow];
    const std::uint8_t* const secondRow = firstRow + bytesPerRow;
    for (const PixelPair columnPair : columnPairs) {
      const std::uint32_t pixel =
          MixPixels(MixInRow(firstRow, columnPair), MixInRow(secondRow, columnPair), rowPair.secondWeight);
      std::memcpy(destination, &pixel, sizeof pixel);
      destination += sizeof pixel;
    }
  }
  return reduced;
}

float ChooseReduction(float texelsPerPixel) {
  constexpr float MinTexelsPerPixel = 1.1f;
  for (const float reduction : {2.0f, 1.5f})
    if (texelsPerPixel / reduction >= MinTexelsPerPixel) return reduction;
  return 1;
}

float ChooseReduction(const Batches& batches, const Batch& batch) {
  const base::Vec2 textureSize{static_cast<float>(batch.texture->Width()),
                               static_cast<float>(batch.texture->Height())};
  const auto indices = batches.Indices().subspan(batch.firstIndex, batch.indexCount);
  float fewestTexels = std::numeric_limits<float>::max();
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const GpuVertex& first = batches.Vertices()[indices[i]];
    const GpuVertex& second = batches.Vertices()[indices[i + 1]];
    const GpuVertex& third = batches.Vertices()[indices[i + 2]];
    fewestTexels = std::min(fewestTexels, MeasureTexelsPerPixel(first, second, third, textureSize));
  }
  return ChooseReduction(fewestTexels);
}

}  // namespace engine
