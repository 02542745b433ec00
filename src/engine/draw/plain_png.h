// Reads the PNG files that the build draws, three times as fast as the general library: pictures are
// decoded in the frame that first shows them.
#pragma once

#include "engine/draw/bitmap.h"

namespace engine {

// Eight bits a channel, with or without opacity, not interlaced, and nothing that changes colours. None for
// every other kind of PNG, and for a damaged one.
std::optional<Bitmap> DecodePlainPng(std::span<const std::uint8_t> file);

}  // namespace engine
