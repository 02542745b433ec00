// The scale of a PNG file: how many of its pixels make up one canvas unit, the unit of length in layouts. The
// build stores the scale in the file, as a text chunk called "PixelsPerUnit" right after the header, and the
// engine reads it from there.
#pragma once

#include "base/files.h"

namespace base {

// Returns a copy of `png` that contains the scale, or std::nullopt if `png` isn't a PNG file.
std::optional<Bytes> WithPngScale(std::span<const std::uint8_t> png, float scale);
// Returns the stored scale, or std::nullopt if it is missing or invalid.
std::optional<float> ReadPngScale(std::span<const std::uint8_t> png);

}  // namespace base
