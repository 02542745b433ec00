// Checks whether a package is complete and undamaged, for example after a download. The parsers don't notice
// missing data, because they only read the resources that are requested.
#pragma once

#include "base/vdr/vdr_format.h"

namespace base {

// The maximum total size of a package's unpacked resources, in bytes. Packages that exceed it are rejected.
// Otherwise, a small package could unpack to a huge amount of data, because many of its headers could refer
// to the same few bytes.
constexpr std::uint64_t MaxUnpackedSize(const PackageSource& package) {
  return (16 << 20) + 16 * package.size;
}

// Returns true if the source begins like a package, but is truncated or contains damaged compressed data.
// Doesn't log errors. Reads all compressed data, so call it on a worker thread.
bool IsDamagedPackage(const PackageSource& source);
// Returns true only for an intact package. Returns false for a damaged one and for data that isn't a package.
bool IsIntactPackage(const PackageSource& source);

}  // namespace base
