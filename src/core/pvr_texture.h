// Shows a PVR picture. The renderer wants colours multiplied by their opacity, which these files seldom have,
// so their blocks are unpacked here once.
#pragma once

#include "core/pvr_image.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/renderer.h"

namespace core {

// The largest level of ETC1, ETC2, DXT1 and DXT5; none for the other formats.
std::optional<engine::Bitmap> Unpack(const PVRImage& image);

// None, with a log line, for whatever cannot be read or shown: the caller goes on without the picture.
std::shared_ptr<engine::Texture> LoadPvrTexture(
    engine::Renderer& renderer, std::span<const std::uint8_t> file,
    engine::Texture::Filter filter = engine::Texture::Filter::Smooth);

}  // namespace core
