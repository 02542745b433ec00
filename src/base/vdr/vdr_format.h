// The format of packages. A package is one file with many resources. It consists of a header, the categories
// (folders), the position of each resource by the hash of its name, and the data of the resources. Either
// each resource is compressed separately, or none is. This file is used by the readers and the packer.
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "base/files.h"

namespace base {

inline constexpr std::uint16_t VdrResourceDefinition = 2020;
inline constexpr std::uint16_t VdrFormatVersion = 1000;
inline constexpr std::uint64_t LongestVdrResource = 128 << 20;

enum class VDRDataType : std::uint8_t { TYPE_UNCOMPRESSED = 1, TYPE_COMPRESSED = 2 };

struct VDRFileHeader {
  static constexpr std::size_t Size = 13;
  VDRDataType data_type = VDRDataType::TYPE_UNCOMPRESSED;
  std::uint32_t categories_count = 0;
  std::uint32_t resources_count = 0;
};

struct VDRCategoryHeader {
  static constexpr std::size_t Size = 6;
  std::uint32_t hash_name = 0;
  std::uint16_t count = 0;  // an estimate: files that weren't packed may be counted, too
};

struct VDRResourceHeader {
  static constexpr std::size_t Size = 12;
  std::uint32_t hash_name = 0;
  std::uint32_t offset = 0;  // in bytes from the end of all headers
  std::uint32_t length = 0;  // in bytes, after decompression
};

// The bytes of a package, which may be in a file or in memory.
struct VdrSource {
  std::uint64_t size = 0;
  // Reads as many of the requested bytes as there are, and returns their number.
  std::function<std::size_t(std::uint64_t position, std::span<std::uint8_t> to)> readAt;

  // Returns false even if the range ends exactly at the end of the package, because every valid package has
  // more data after its headers.
  bool HasRoom(std::uint64_t position, std::uint64_t length) const { return position + length < size; }
};

// Logs an error and returns std::nullopt if the file can't be opened.
std::optional<VdrSource> OpenVdrFile(const Path& path);
// `content` must exist as long as the result.
VdrSource OpenVdrBytes(std::span<const std::uint8_t> content);

// Returns std::nullopt if this isn't a package of this format.
std::optional<VDRFileHeader> ReadVdrFileHeader(const VdrSource& source);

// Both functions call `visit` for one header after the other until it returns false. They return false if the
// package ends before its headers do.
bool ReadVdrHeaders(const VdrSource& source, std::uint64_t position, std::uint32_t count,
                    const std::function<bool(const VDRCategoryHeader&)>& visit);
bool ReadVdrHeaders(const VdrSource& source, std::uint64_t position, std::uint32_t count,
                    const std::function<bool(const VDRResourceHeader&)>& visit);

// Returns the uncompressed data of one resource. If the package is too short, the missing bytes are zeros.
// Returns std::nullopt if the data is damaged, or if the resource claims to be implausibly large.
std::optional<Bytes> ReadVdrResource(const VdrSource& source, VDRDataType type, std::uint64_t dataOffset,
                                     const VDRResourceHeader& header);

}  // namespace base
