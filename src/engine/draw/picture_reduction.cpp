#include "engine/draw/picture_reduction.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/draw/texture.h"

namespace engine {

namespace {
// Each pixel of the smaller picture lies between two neighbouring pixels of the original: `first` and the one
// after it.
struct PixelPair {
  std::size_t first;
  std::uint32_t secondWeight;  // weight of the second pixel, in 256ths
};

// Returns the source pixels for each pixel of a reduced row or column.
std::vector<PixelPair> FindSourcePixels(int originalLength, int reducedLength) {
  std::vector<PixelPair> pairs;
  for (int pixel = 0; pixel < reducedLength; ++pixel) {
    const double middle = (pixel + 0.5) * originalLength / reducedLength - 0.5;
    const double secondWeight = middle - std::floor(middle);
    pairs.push_back({static_cast<std::size_t>(middle), static_cast<std::uint32_t>(secondWeight * 256)});
  }
  return pairs;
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

// Returns how many texels a screen pixel of this triangle covers, or the maximum float if the triangle is
// smaller than a pixel. If the horizontal and vertical values differ, returns the larger one, as the driver
// does when it chooses the mipmap.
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

struct TexelsPerPixel {
  float fewest = std::numeric_limits<float>::max();
  float most = 0;
};

TexelsPerPixel MeasureTexelsPerPixel(const Batches& batches, const Batch& batch) {
  const base::Vec2 textureSize{static_cast<float>(batch.texture->Width()),
                               static_cast<float>(batch.texture->Height())};
  const auto indices = batches.Indices().subspan(batch.firstIndex, batch.indexCount);
  TexelsPerPixel result;
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const GpuVertex& first = batches.Vertices()[indices[i]];
    const GpuVertex& second = batches.Vertices()[indices[i + 1]];
    const GpuVertex& third = batches.Vertices()[indices[i + 2]];
    const float texelsPerPixel = MeasureTexelsPerPixel(first, second, third, textureSize);
    result.fewest = std::min(result.fewest, texelsPerPixel);
    result.most = std::max(result.most, texelsPerPixel);
  }
  return result;
}
}  // namespace

Bitmap ShrinkBitmap(const Bitmap& bitmap, float reduction) {
  const int width = ReducedSide(bitmap.width, reduction), height = ReducedSide(bitmap.height, reduction);
  Bitmap reduced{width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height)};
  const std::vector<PixelPair> columnPairs = FindSourcePixels(bitmap.width, width);
  const std::vector<PixelPair> rowPairs = FindSourcePixels(bitmap.height, height);
  const std::size_t bytesPerRow = std::size_t{4} * bitmap.width;
  std::uint8_t* destination = reduced.rgba.data();
  for (const PixelPair rowPair : rowPairs) {
    const std::uint8_t* const upperRow = &bitmap.rgba[rowPair.first * bytesPerRow];
    const std::uint8_t* const lowerRow = upperRow + bytesPerRow;
    for (const PixelPair columnPair : columnPairs) {
      const std::uint32_t upperPixel = MixInRow(upperRow, columnPair);
      const std::uint32_t lowerPixel = MixInRow(lowerRow, columnPair);
      const std::uint32_t pixel = MixPixels(upperPixel, lowerPixel, rowPair.secondWeight);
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

float ChooseTextureReduction(const Batches& batches, const Batch& batch) {
  return ChooseReduction(MeasureTexelsPerPixel(batches, batch).fewest);
}

bool NeedsMipmaps(const Batches& batches, const Batch& batch) {
  // The bias in the shader moves the limit from 1 to the square root of 2.
  constexpr float MaxTexelsPerPixel = 1.4f;
  return MeasureTexelsPerPixel(batches, batch).most / batch.texture->Reduction() > MaxTexelsPerPixel;
}

}  // namespace engine
