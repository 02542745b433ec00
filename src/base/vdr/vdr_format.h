// The file format of packages. A package is one file with many resources. It consists of a header, the
// categories (folders), a table that maps the hash of each resource's name to its position, and the resources
// themselves. Either every resource is compressed, each on its own, or none is.
#pragma once

#include <functional>
#include <optional>
#include <span>

#include "base/files.h"

namespace base {

inline constexpr std::uint16_t VdrResourceDefinition = 2020;
inline constexpr std::uint16_t VdrFormatVersion = 1000;
inline constexpr std::uint64_t MaxPackageResourceSize = 128 << 20;

enum class VDRDataType : std::uint8_t { TYPE_UNCOMPRESSED = 1, TYPE_COMPRESSED = 2 };

struct VDRCategoryHeader {
  static constexpr std::size_t Size = 6;
  std::uint32_t hash_name = 0;
  std::uint16_t count = 0;  // may include files that weren't packed
};

struct VDRResourceHeader {
  static constexpr std::size_t Size = 12;
  std::uint32_t hash_name = 0;
  std::uint32_t offset = 0;  // in bytes from the end of all headers
  std::uint32_t length = 0;  // in bytes, after decompression
};

struct VDRFileHeader {
  static constexpr std::size_t Size = 13;
  VDRDataType data_type = VDRDataType::TYPE_UNCOMPRESSED;
  std::uint32_t categories_count = 0;
  std::uint32_t resources_count = 0;

  std::uint64_t ResourceHeadersPosition() const {
    return Size + std::uint64_t{categories_count} * VDRCategoryHeader::Size;
  }
  std::uint64_t DataPosition() const {
    return ResourceHeadersPosition() + std::uint64_t{resources_count} * VDRResourceHeader::Size;
  }
};

// The bytes of a package, which may be in a file or in memory.
struct PackageSource {
  std::uint64_t size = 0;
  // Reads into `buffer` and returns the number of bytes read. This is less than `buffer.size()` if the
  // package ends before `buffer` is full.
  std::function<std::size_t(std::uint64_t position, std::span<std::uint8_t> buffer)> readAt;

  // Returns true if headers with a total of `length` bytes fit into the package at `position`. At least one
  // byte must follow them, because every valid package has data after its headers.
  bool CanContainHeaders(std::uint64_t position, std::uint64_t length) const {
    return position + length < size;
  }
};

// Opens a package. If this fails, logs an error and returns std::nullopt.
std::optional<PackageSource> OpenPackageFile(const Path& path);
// `content` must outlive the returned object.
PackageSource OpenPackageBytes(std::span<const std::uint8_t> content);

// Returns std::nullopt if the source isn't a package of this format.
std::optional<VDRFileHeader> ReadPackageHeader(const PackageSource& source);

// These functions call `visit` for each header until it returns `Stop`. They return false if the package is
// too short to contain the headers.
enum class HeaderVisit { Continue, Stop };
bool VisitPackageHeaders(const PackageSource& source, std::uint64_t position, std::uint32_t count,
                         const std::function<HeaderVisit(const VDRCategoryHeader&)>& visit);
bool VisitPackageHeaders(const PackageSource& source, std::uint64_t position, std::uint32_t count,
                         const std::function<HeaderVisit(const VDRResourceHeader&)>& visit);

// Returns the uncompressed data of one resource. If the package is too short, missing bytes are replaced by
// zeros. Returns std::nullopt if the data is damaged or the resource claims to be implausibly large.
std::optional<Bytes> ReadPackageResource(const PackageSource& source, VDRDataType type,
                                         std::uint64_t dataOffset, const VDRResourceHeader& header);

}  // namespace base
