// Reads the PNG files that the build draws, three times as fast as the general library.
#pragma once

#include "engine/draw/bitmap.h"

namespace engine {

// Eight bits a channel, with or without opacity, not interlaced, and nothing that changes colours. None for
// every other kind of PNG, and for a damaged one.
std::optional<Bitmap> DecodePlainPng(std::span<const std::uint8_t> file);
// A bitmap without its pixels, at a hundredth of the cost. The file's checksums are right, so only one that
// was made to do harm fails later.
std::optional<Bitmap> MeasurePlainPng(std::span<const std::uint8_t> file);

}  // namespace engine
