// How many pixels of a PNG file make a canvas unit. The build notes it in the file, as the text
// "PixelsPerUnit" right behind the header, and the engine reads it there.
#pragma once

#include "base/files.h"

namespace base {

std::optional<Bytes> WithPngScale(std::span<const std::uint8_t> png, float scale);  // none when it is no PNG
std::optional<float> ReadPngScale(std::span<const std::uint8_t> png);  // none without a sound note

}  // namespace base
