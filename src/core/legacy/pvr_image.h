// Textures in the PVR container, version 3, as some downloaded pictures come. The file is checked against
// what it says of itself before anything of it is believed; its blocks go to the device as they are.
//
//   if (auto texture = LoadPvrTexture(engine.GetRenderer(), bytes)) Show(std::move(texture));
#pragma once

#include "base/files.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/picture.h"

namespace core {

struct PVRImage {
  static constexpr std::uint32_t LongestSide = 8192;

  // None with the reason in `failure`. The image refers to the bytes, which must outlive it.
  static std::optional<PVRImage> Read(std::span<const std::uint8_t> file, std::string* failure = nullptr);

  engine::PackedPicture picture;
  bool isLinear = false;  // else sRGB
  std::uint32_t channelType = 0;
  std::uint32_t surfaceCount = 1;
  std::uint32_t faceCount = 1;
  std::span<const std::uint8_t> metaData;
  std::span<const std::uint8_t> textureData;  // all behind the metadata
};

// None, with a log line, for whatever cannot be read or shown: the caller goes on without the picture.
std::shared_ptr<engine::Texture> LoadPvrTexture(
    engine::Renderer& renderer, std::span<const std::uint8_t> file,
    engine::Texture::Filter filter = engine::Texture::Filter::Smooth);

}  // namespace core
