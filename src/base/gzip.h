// Compresses and decompresses data in the gzip format, and calculates CRC-32 checksums.
#pragma once

#include <stop_token>

#include "base/files.h"

namespace base {

Bytes Compress(std::span<const std::uint8_t> bytes);
// Stores the bytes in the gzip format without compressing them, which makes them faster to unpack.
Bytes WrapAsGzip(std::span<const std::uint8_t> bytes);
// Returns std::nullopt for damaged or empty data. The data may come from outside the game, so it is also
// rejected if the result would have more than `limit` bytes.
std::optional<Bytes> Decompress(std::span<const std::uint8_t> gzip, std::size_t limit = 256 << 20);

// The checksum of "123456789" is CBF43926. To continue a checksum, pass the checksum of the previous bytes as
// `before`.
std::uint32_t Crc32(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);
// Reads the file in blocks, so that a large file doesn't need much memory. May be called on any thread.
// Returns std::nullopt if the file can't be read or if a stop is requested.
std::optional<std::uint32_t> Crc32OfFile(const Path& path, std::stop_token stop = {});

// These functions write and check a checksum in the last four bytes, lowest byte first. It covers all bytes
// before it.
void WriteCrcToEnd(std::span<std::uint8_t> bytes);
bool IsValidWithCrcAtEnd(std::span<const std::uint8_t> bytes);

}  // namespace base
