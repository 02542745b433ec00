// Pictures from downloaded bytes: PNG, JPEG or a PVR container. None for what can't be read.
#pragma once

#include "engine/draw/picture.h"
#include "engine/draw/shared_picture.h"

namespace awards {

std::shared_ptr<engine::Texture> ToTexture(engine::Renderer& renderer, std::span<const std::uint8_t> bytes);
// All of the texture, with its pivot in the middle.
engine::SharedPicture ToSprite(engine::Renderer& renderer, std::span<const std::uint8_t> bytes, bool isPvr,
                               int pixelsPerUnit);

}  // namespace awards
