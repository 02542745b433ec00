// Reads textures in the PVR container format, version 3, which some downloaded pictures use. The compressed
// data is passed to the graphics driver unchanged.
//
//   if (auto texture = LoadPvrTexture(engine.GetRenderer(), bytes)) Show(std::move(texture));
#pragma once

#include "base/files.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/texture.h"

namespace engine {
class Renderer;
}

namespace core {

struct PVRImage {
  static constexpr std::uint32_t LongestSide = 8192;

  // Returns std::nullopt and stores the reason in `failureReason` if the file can't be used. The bytes of
  // `file` must outlive the image.
  static std::optional<PVRImage> Read(std::span<const std::uint8_t> file,
                                      std::string* failureReason = nullptr);

  engine::PackedPicture picture;
  bool isLinear = false;  // otherwise sRGB
  std::uint32_t channelType = 0;
  std::uint32_t surfaceCount = 1;
  std::uint32_t faceCount = 1;
  std::span<const std::uint8_t> metaData;
  std::span<const std::uint8_t> textureData;  // all data after the metadata
};

// Returns null and logs a warning if the picture can't be read or displayed.
std::shared_ptr<engine::Texture> LoadPvrTexture(
    engine::Renderer& renderer, std::span<const std::uint8_t> file,
    engine::Texture::Filter filter = engine::Texture::Filter::Smooth);

}  // namespace core
