// A decoder for the kind of PNG files that the build creates. It is three times as fast as libpng.
#pragma once

#include "engine/draw/bitmap.h"

namespace engine {

// Decodes RGB and RGBA files with eight bits per channel that are not interlaced. They may contain text and
// a background colour, but no other optional data. Returns std::nullopt for all other PNG files and for
// damaged ones.
std::optional<Bitmap> DecodePlainPng(std::span<const std::uint8_t> file);
// Returns a bitmap with the size of the picture but without pixels. This is a hundred times as fast as
// decoding it. It also checks the checksums of the file, so decoding it later only fails if somebody has
// manipulated the file.
std::optional<Bitmap> MeasurePlainPng(std::span<const std::uint8_t> file);

}  // namespace engine
