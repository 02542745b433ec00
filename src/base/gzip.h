// Bytes packed as gzip, and checked by their CRC-32.
#pragma once

#include <stop_token>

#include "base/files.h"

namespace base {

Bytes Compress(std::span<const std::uint8_t> bytes);
Bytes WrapAsGzip(std::span<const std::uint8_t> bytes);  // no smaller, but unpacked by copying
// None for damaged or empty input, and for what unpacks to more than `limit`: it may come from outside.
std::optional<Bytes> Decompress(std::span<const std::uint8_t> gzip, std::size_t limit = 256 << 20);

// "123456789" gives CBF43926. Starting from the checksum of what stands before, that of both together.
std::uint32_t Crc32(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);
// In blocks, so that the size of the file does not matter; none when it cannot be read. On any thread;
// one that is told to stop answers none as well.
std::optional<std::uint32_t> Crc32OfFile(const Path& path, std::stop_token stop = {});

// The checksum in the last four bytes, the lowest first, over all before them.
void WriteCrcToEnd(std::span<std::uint8_t> bytes);
bool IsValidWithCrcAtEnd(std::span<const std::uint8_t> bytes);

}  // namespace base
