// Calculates CRC-32 checksums of data and files.
#pragma once

#include <stop_token>

#include "base/files.h"

namespace base {

// Calculates the CRC-32 that gzip and zip files use. To process data in several steps, pass the previous
// result as `previousCrc`.
std::uint32_t Crc32(std::span<const std::uint8_t> bytes, std::uint32_t previousCrc = 0);
// Reads the file in blocks, so that even a large file needs little memory. May be called on any thread.
// Returns std::nullopt if the file can't be read or if a stop is requested.
std::optional<std::uint32_t> Crc32OfFile(const Path& path, std::stop_token stop = {});

// These functions write and verify a checksum in the last four bytes of `bytes`, lowest byte first. It covers
// all bytes before it.
void WriteCrcToEnd(std::span<std::uint8_t> bytes);
bool IsValidWithCrcAtEnd(std::span<const std::uint8_t> bytes);

}  // namespace base
