// A decoder for the kind of PNG files that the build creates. It is three times as fast as libpng.
#pragma once

#include "engine/draw/bitmap.h"

namespace engine {

// Decodes files with eight bits per channel, with or without an alpha channel, that are not interlaced and
// contain no colour corrections. Returns std::nullopt for all other PNG files and for damaged ones.
std::optional<Bitmap> DecodePlainPng(std::span<const std::uint8_t> file);
// Returns a bitmap with the size of the picture but without pixels. This is a hundred times as fast as
// decoding it. The checksums of the file have been checked, so decoding it only fails if somebody has
// manipulated the file.
std::optional<Bitmap> MeasurePlainPng(std::span<const std::uint8_t> file);

}  // namespace engine
