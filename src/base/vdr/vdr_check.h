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

// Returns false for a truncated or damaged package, and for data that isn't a package. Doesn't log errors.
// This decompresses the whole package, which can take longer than a frame.
bool IsIntactPackage(const PackageSource& source);

}  // namespace base
