// A package is one file with many resources: a header, the categories, the place of every resource by
// the hash of its name, then their bytes, each compressed by itself or all plain. What stands here is
// shared by the readers and the packer.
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
  std::uint16_t count = 0;  // a hint: files without a resource may be counted
};

struct VDRResourceHeader {
  static constexpr std::size_t Size = 12;
  std::uint32_t hash_name = 0;
  std::uint32_t offset = 0;  // from the end of all headers
  std::uint32_t length = 0;  // unpacked
};

// The bytes of a package, in a file or in memory.
struct VdrSource {
  std::uint64_t size = 0;
  // Fills what it can and says how much that was.
  std::function<std::size_t(std::uint64_t position, std::span<std::uint8_t> to)> readAt;

  // Strictly: something follows the headers in every sound package.
  bool HasRoom(std::uint64_t position, std::uint64_t length) const { return position + length < size; }
};

std::optional<VdrSource> OpenVdrFile(const Path& path);         // logs why not
VdrSource OpenVdrBytes(std::span<const std::uint8_t> content);  // which must outlive it

// None when this is no package of this format.
std::optional<VDRFileHeader> ReadVdrFileHeader(const VdrSource& source);

// Both read a few hundred headers at once and hand them on one by one, until the visitor answers false.
// False when the file ends before they do.
bool ReadVdrHeaders(const VdrSource& source, std::uint64_t position, std::uint32_t count,
                    const std::function<bool(const VDRCategoryHeader&)>& visit);
bool ReadVdrHeaders(const VdrSource& source, std::uint64_t position, std::uint32_t count,
                    const std::function<bool(const VDRResourceHeader&)>& visit);

// The bytes of one resource, filled up with zeros when the file holds fewer. None when they are damaged.
std::optional<Bytes> ReadVdrResource(const VdrSource& source, VDRDataType type, std::uint64_t dataOffset,
                                     const VDRResourceHeader& header);

}  // namespace base
