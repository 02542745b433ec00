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
}  // namespace

Bitmap ShrinkBitmap(const Bitmap& bitmap, float reduction) {
  const int width = ReducedSide(bitmap.width, reduction), height = ReducedSide(bitmap.height, reduction);
  Bitmap reduced{width, height, std::vector<std::uint8_t>(std::size_t{4} * width * height)};
  std::vector<PixelPair> columns;
  for (int x = 0; x < width; ++x) columns.push_back(FindSourcePixels(x, width, bitmap.width));
  const std::size_t pitch = std::size_t{4} * bitmap.width;
  std::uint8_t* destination = reduced.rgba.data();
  for (int y = 0; y < height; ++y) {
    const PixelPair rowPair = FindSourcePixels(y, height, bitmap.height);
    const std::uint8_t* const row = &bitmap.rgba[rowPair.first * pitch];
    for (const PixelPair columnPair : columns) {
      const std::uint32_t pixel =
          MixPixels(MixInRow(row, columnPair), MixInRow(row + pitch, columnPair), rowPair.secondWeight);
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
  float fewestTexels = std::numeric_limits<float>::max();
  const base::Vec2 size{static_cast<float>(batch.texture->Width()),
                        static_cast<float>(batch.texture->Height())};
  const auto indices = batches.Indices().subspan(batch.firstIndex, batch.indexCount);
  for (std::size_t triangleStart = 0; triangleStart + 2 < indices.size(); triangleStart += 3) {
    const auto corner = [&](int index) -> const GpuVertex& {
      return batches.Vertices()[indices[triangleStart + index]];
    };
    const base::Vec2 firstEdge = corner(1).position - corner(0).position;
    const base::Vec2 secondEdge = corner(2).position - corner(0).position;
    const base::Vec2 firstTextureEdge = corner(1).texturePosition - corner(0).texturePosition;
    const base::Vec2 secondTextureEdge = corner(2).texturePosition - corner(0).texturePosition;
    const float area = std::abs(firstEdge.x * secondEdge.y - firstEdge.y * secondEdge.x);
    if (area < 1) continue;
    // A screen pixel may cover more texels in one direction than in the other. The driver chooses the mipmap
    // based on the larger number.
    const auto texels = [&](base::Vec2 step) { return std::hypot(step.x * size.x, step.y * size.y) / area; };
    const float texelsAlongX = texels(firstTextureEdge * secondEdge.y - secondTextureEdge * firstEdge.y);
    const float texelsAlongY = texels(secondTextureEdge * firstEdge.x - firstTextureEdge * secondEdge.x);
    fewestTexels = std::min(fewestTexels, std::max(texelsAlongX, texelsAlongY));
  }
  return ChooseReduction(fewestTexels);
}

}  // namespace engine
