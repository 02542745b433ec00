// Checks whether a package has been transferred completely. The parsers don't notice missing data, because
// they only read the resources that are requested.
#pragma once

#include "base/vdr/vdr_format.h"

namespace base {

// Many headers may refer to the same few bytes, and these bytes may unpack to a lot of data. Therefore, a
// package is rejected if its unpacked resources have more than this many bytes in total.
constexpr std::uint64_t LongestUnpacked(const VdrSource& package) {
  return (16 << 20) + 16 * package.size;
}

// Returns true if the source begins like a package, but is truncated or contains a damaged resource. It
// doesn't log errors. It reads the whole package, so call it on a worker thread.
bool IsDamagedVdr(const VdrSource& source);
// Also returns false if the source isn't a package at all.
bool IsWholeVdr(const VdrSource& source);

}  // namespace base
