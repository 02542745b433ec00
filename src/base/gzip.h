// Compresses and decompresses data in the gzip format.
#pragma once

#include "base/files.h"

namespace base {

Bytes Compress(std::span<const std::uint8_t> bytes);
// Stores the bytes in the gzip format without compressing them, so that unpacking is faster.
Bytes WrapAsGzip(std::span<const std::uint8_t> bytes);
// Returns std::nullopt if the data is empty or damaged, or if it would unpack to more than `maxSize` bytes.
// The limit protects against malicious data from outside the game.
std::optional<Bytes> Decompress(std::span<const std::uint8_t> gzip, std::size_t maxSize = 256 << 20);

}  // namespace base
