// Creates pictures from downloaded PNG, JPEG or PVR files. Returns null if the data can't be read.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/draw/shared_picture.h"

namespace engine {
class Renderer;
class Texture;
}  // namespace engine

namespace awards {

std::shared_ptr<engine::Texture> ToTexture(engine::Renderer& renderer, std::span<const std::uint8_t> bytes);
// The picture contains the whole texture, and its pivot is in the middle.
engine::SharedPicture ToSprite(engine::Renderer& renderer, std::span<const std::uint8_t> bytes, bool isPvr,
                               int pixelsPerUnit);

}  // namespace awards
